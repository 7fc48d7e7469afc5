type InstallPromptEvent = Event & {
  prompt: () => Promise<void>;
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>;
};

let promptInstall: (() => Promise<void>) | undefined;

/** The browser tells when the page may be installed as an app, and leaves the moment of asking to the page. */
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
  // The browser has a button for it as well.
  window.addEventListener('appinstalled', () => onChange(false));
}

export function getPromptInstall() {
  return promptInstall;
}
