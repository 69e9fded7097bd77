/** As the server reads it. Nothing when it is no amount above 0 with at most two decimals. */
export function amountIn(text: string): string | undefined {
  const amount = text.trim();
  return /^\d+(\.\d\d?)?$/.test(amount) && Number(amount) > 0 ? amount : undefined;
}
