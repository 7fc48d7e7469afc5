export * from './boosts';
export * from './giftCodes';
export * from './invoices';
export * from './premium';
