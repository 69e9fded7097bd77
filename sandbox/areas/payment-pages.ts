import type { SandboxApi } from '../api.ts';
export function paymentPages(api: SandboxApi): void {
  void api;
}
