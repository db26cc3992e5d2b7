import { ProcessorError } from './processorError';

/** The form that the processor's library sends, with keys such as "metadata[order]". */
export class Form {
  constructor(private readonly fields: URLSearchParams) {}

  has(name: string): boolean {
    return this.fields.has(name);
  }

  text(name: string): string {
    return this.fields.get(name) ?? '';
  }

  cents(name: string): number {
    const text = this.text(name);
    if (!/^\d{1,8}$/.test(text)) {
      const message = text ? `Invalid integer: ${text}` : `Missing required param: ${name}.`;
      throw new ProcessorError(400, message, { param: name });
    }
    return Number(text);
  }

  record(name: string): Record<string, string> {
    const entries = [...this.fields].filter(([key]) => key.startsWith(`${name}[`) && key.endsWith(']'));
    return Object.fromEntries(entries.map(([key, value]) => [key.slice(name.length + 1, -1), value]));
  }

  /** Whether an embedded object was asked for in whole rather than by its id. */
  expands(path: string): boolean {
    return Object.values(this.record('expand')).some(
      (asked) => asked === path || asked.startsWith(`${path}.`),
    );
  }
}
