/**
 * Joins the time and a random fraction in base 36, without the fraction's leading "0.".
 */
export function makeUniqueId() {
  return Date.now().toString(36) + Math.random().toString(36).slice(2);
}
