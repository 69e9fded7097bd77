interface Notice {
  heading?: string;
  description?: string;
}

/** How to prepare for a service, as its `hcInstructions` tell it: in a text, or in a list whose first entry counts. */
export function preparationOf(hcInstructions: unknown): Notice | undefined {
  const notice = Array.isArray(hcInstructions) ? (hcInstructions[0] as Notice | undefined) : undefined;
  const text = typeof hcInstructions === 'string' ? { description: hcInstructions } : notice;
  return text?.heading || text?.description ? text : undefined;
}
