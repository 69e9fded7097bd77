/** What somebody has asked the provider for. */
export interface ServiceRequest {
  reqId: string;
  /** When; ISO 8601. */
  dttm?: string;
  /** "SERVICE", "APPT", "SOS" or "ENQ". */
  reqType?: string;
  /** The request as it was sent. */
  reqBody?: ServiceRequestBody;
}

export interface ServiceRequestBody {
  description?: string;
  practitionerName?: string;
  enquiry?: string;
  personName?: string;
  patientName?: string;
  /** Of an SOS: an address of a map, whose first value is the place. */
  location?: string;
  [field: string]: unknown;
}

/** The requests that are equally long ago. */
export interface ServiceRequestGroup {
  key: string;
  label: string;
  /** The newest first. */
  list: ServiceRequest[];
}
