const RTL_START = /^\P{L}*[\u0590-\u08ff]/u;

/** Whether the first letter of the text is from a script like Hebrew or Arabic. */
export const startsRightToLeft = (text: string) => RTL_START.test(text);
