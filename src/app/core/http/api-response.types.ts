/** The reply envelope of both back ends. */
export interface ApiResponse<T = unknown> {
  status: string;
  data: T;
  additionalInfo?: unknown;
  message?: string;
}

/** Body of a failed reply; every field may be missing. */
export interface ApiErrorBody {
  status?: string;
  message?: string;
  error?: { message?: string; status?: string; showErrorLabel?: boolean } | string;
  err?: { message?: string };
  errorMessage?: string;
  data?: { displayErrorMessage?: boolean; message?: string } | null;
  errorInfo?: { showModal?: boolean; data?: { displayErrorMessage?: string; message?: string } };
}

/** Flags that a caller puts into a request body to steer loader and error display; the server receives them too. */
export interface RequestFlags {
  isBackgroundProcess?: boolean;
  isToastBlock?: boolean;
  isToastBlockOnCondition?: {
    enable?: boolean;
    condition?: { conditionType?: string; conditionValue?: string };
  };
  skipSecurity?: boolean;
}
