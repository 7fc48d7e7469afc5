type InstallPromptEvent = Event & {
  prompt: () => Promise<void>;
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>;
};

let promptInstall: (() => Promise<void>) | undefined;

/** The browser reports when the page can be installed as an app. The page then decides when to ask the user. */
export function setupInstallPrompt(onChange: (canInstall: boolean) => void) {
  window.addEventListener('beforeinstallprompt', (event) => {
    const offer = event as InstallPromptEvent;
    promptInstall = async () => {
      await offer.prompt();
      const { outcome } = await offer.userChoice;
      if (outcome === 'accepted') onChange(false);
    };
    onChange(true);
  });
  // The user can also install the app by a button of the browser.
  window.addEventListener('appinstalled', () => onChange(false));
}

export function getPromptInstall() {
  return promptInstall;
}
