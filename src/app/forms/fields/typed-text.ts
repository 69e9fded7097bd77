/** What stands in an input, as typed, for as long as the section holds what was made of it. */
export class TypedText {
  private text = '';
  private value: unknown;

  keep(text: string, value: unknown): void {
    this.text = text;
    this.value = value;
  }

  /** `other` is shown for a value that came from elsewhere. */
  textFor(value: unknown, other: string): string {
    return (value ?? '') === (this.value ?? '') && this.text ? this.text : other;
  }
}
