import type { SandboxApi } from '../api.ts';
export function maps(api: SandboxApi): void {
  void api;
}
