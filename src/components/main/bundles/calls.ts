// Screens and modals that load with this bundle: export each under its name.
export {};
