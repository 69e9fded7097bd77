/** Everything that a request can change. Made anew at the start and at each reset. */
export interface SandboxState {
  /** Body of the master data's "configuration"; `POST /sandbox/settings` changes it. */
  configuration: Record<string, unknown>;
  /** Grows with each change of the configuration, so that apps fetch it again. */
  configurationVersion: number;
}

export function createState(): SandboxState {
  return { configuration: {}, configurationVersion: 1 };
}
