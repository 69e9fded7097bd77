/** The name of an account's holder: letters of every script, spaces and underscores. */
export const namePattern = /^[\p{L} _]+$/u;
