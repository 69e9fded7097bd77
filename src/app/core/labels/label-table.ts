/** The default text of every label. Loads as a chunk of its own; empty until `loadLabelTable` is done. */
export const LabelTable: Record<string, string | undefined> = Object.create(null) as Record<string, string>;

let loading: Promise<void> | undefined;

/** Never fails: without the table the server's texts still show, and the next call tries again. */
export function loadLabelTable(): Promise<void> {
  loading ??= import('./built-in.json', { with: { type: 'json' } }).then(
    ({ default: texts }) => void Object.assign(LabelTable, texts),
    () => void (loading = undefined),
  );
  return loading;
}
