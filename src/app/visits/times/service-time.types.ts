/** One free unit of time of a day. */
export interface ServiceTimeUnit {
  /** "HH:mm" */
  start: string;
  end: string;
  /** Minutes. */
  duration: number;
  /** A visit can begin with it. */
  selectable: boolean;
  /** Of a package's visit. */
  clinic?: string;
}

/** The chosen time of one visit. */
export interface ServiceSlotChoice {
  /** "YYYY-MM-DD" */
  date: string;
  /** "HH:mm", the same as `startTime`. */
  time: string;
  endTime: string;
  startTime: string;
  /** Minutes of all services; "" when they take none. */
  duration: number | '';
  choosenSlots: ServiceTimeUnit[];
  clinic?: string;
}
