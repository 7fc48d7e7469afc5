/** What the server itself says to users. The clients have all other texts. */
const TEXTS = {
  unread: { en: 'Unread', pl: 'Nieprzeczytane', ar: 'غير مقروءة' },
  unreadAbout: {
    en: 'New messages from all chats.',
    pl: 'Nowe wiadomości ze wszystkich czatów.',
    ar: 'الرسائل الجديدة من كل المحادثات.',
  },
  personal: { en: 'Personal', pl: 'Osobiste', ar: 'شخصية' },
  personalAbout: {
    en: 'Only messages from personal chats.',
    pl: 'Tylko wiadomości z osobistych czatów.',
    ar: 'رسائل المحادثات الشخصية فقط.',
  },
  signInCode: { en: 'Your sign-in code: %@', pl: 'Twój kod logowania: %@', ar: 'رمز تسجيل دخولك: %@' },
  newSignIn: {
    en: 'New sign-in to your account from %@.',
    pl: 'Nowe logowanie na Twoje konto: %@.',
    ar: 'تسجيل دخول جديد إلى حسابك من %@.',
  },
  unknownDevice: { en: 'a device', pl: 'nieznane urządzenie', ar: 'جهاز غير معروف' },
  thisMachine: { en: 'This machine', pl: 'Ten komputer', ar: 'هذا الجهاز' },
  isSubscribed: {
    en: 'You are subscribed to Premium.',
    pl: 'Masz subskrypcję Premium.',
    ar: 'أنت مشترك في Premium.',
  },
  notSubscribed: {
    en: 'Go beyond the limits and unlock more features.',
    pl: 'Przekraczaj limity i odblokuj więcej funkcji.',
    ar: 'تجاوز الحدود وافتح المزيد من الميزات.',
  },
};

type ServerText = keyof typeof TEXTS;
/**
 * A tuple, so that other functions can take the same arguments and pass them on with a spread.
 */
export type ServerTextArgs = [name: ServerText, value?: string];

export function serverText(langCode = 'en', ...[name, value = '']: ServerTextArgs): string {
  // The wider type admits any language code, and makes the lookup of an unknown one possibly
  // undefined.
  const texts: Partial<Record<string, string>> = TEXTS[name];
  // An unknown language falls back to English, so 'de' with 'unread' gives "Unread". The value
  // comes from a function because replace would give a meaning to signs such as "$&" in a plain
  // string. Only the first "%@" is filled in, and without a value it disappears.
  return (texts[langCode] ?? TEXTS[name].en).replace('%@', () => value);
}

/** Whether a name was given by the server, in whatever language. */
export const isServerText = (name: ServerText, text: string) => Object.values(TEXTS[name]).includes(text);
