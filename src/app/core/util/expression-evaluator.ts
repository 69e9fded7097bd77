export type ExpressionValue = number | string | boolean | null;
/** Named values: a table, or a lookup that gives nothing for a name it doesn't know. */
export type ExpressionNames =
  Readonly<Record<string, ExpressionValue>> | ((name: string) => ExpressionValue | undefined);

/** Computes formulas and conditions that arrive as text from the server. Nothing in them ever runs as code. */
export const ExpressionEvaluator = {
  /** The value of the expression, or `undefined` when the text is none. */
  evaluate(text: string, names: ExpressionNames = {}): ExpressionValue | undefined {
    if (typeof text !== 'string' || text.length > MAX_LENGTH) return undefined;
    try {
      return new Parser(tokenize(text), names).parse();
    } catch (error) {
      if (error instanceof ExpressionError) return undefined;
      throw error;
    }
  },

  evaluateCondition(text: string, names: ExpressionNames = {}): boolean {
    const value = ExpressionEvaluator.evaluate(text, names);
    return value !== undefined && toTruth(value);
  },
};

const MAX_LENGTH = 10_000;
const MAX_DEPTH = 200;

class ExpressionError extends Error {}

interface Token {
  kind: 'number' | 'text' | 'word' | 'operator';
  source: string;
}

const TOKEN =
  /\s*(?:(?<number>(?:\d+(?:\.\d+)?|\.\d+)(?:[eE][+-]?\d+)?)|(?<text>"(?:[^"\\]|\\[^])*"|'(?:[^'\\]|\\[^])*')|(?<word>[\p{L}_$][\p{L}\p{N}_$]*)|(?<operator>[=!]==?|[<>]=?|\|\||&&|[-+*/!()]))/uy;

function tokenize(text: string): Token[] {
  const tokens: Token[] = [];
  const source = text.trimEnd();
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < source.length) {
    const groups = TOKEN.exec(source)?.groups;
    if (!groups) throw new ExpressionError();
    const kind = (['number', 'text', 'word', 'operator'] as const).find((name) => groups[name] !== undefined)!;
    tokens.push({ kind, source: groups[kind] });
  }
  return tokens;
}

type Operation = (left: ExpressionValue, right: ExpressionValue) => ExpressionValue;

/** Lowest precedence first. Operands have no effects, so both sides of "&&" and "||" may be computed. */
const LEVELS: Readonly<Record<string, Operation>>[] = [
  { '||': (a, b) => (toTruth(a) ? a : b) },
  { '&&': (a, b) => (toTruth(a) ? b : a) },
  {
    '==': equal,
    '!=': (a, b) => !equal(a, b),
    '===': identical,
    '!==': (a, b) => !identical(a, b),
  },
  {
    '<': (a, b) => compare(a, b, (x, y) => x < y),
    '<=': (a, b) => compare(a, b, (x, y) => x <= y),
    '>': (a, b) => compare(a, b, (x, y) => x > y),
    '>=': (a, b) => compare(a, b, (x, y) => x >= y),
  },
  {
    '+': (a, b) => (typeof a === 'string' || typeof b === 'string' ? `${a}${b}` : toNumber(a) + toNumber(b)),
    '-': (a, b) => toNumber(a) - toNumber(b),
  },
  { '*': (a, b) => toNumber(a) * toNumber(b), '/': (a, b) => toNumber(a) / toNumber(b) },
];

const PREFIXES: Readonly<Record<string, (value: ExpressionValue) => ExpressionValue>> = {
  '!': (value) => !toTruth(value),
  '-': (value) => -toNumber(value),
  '+': toNumber,
};

const WORDS: Readonly<Record<string, ExpressionValue>> = { true: true, false: false, null: null };

class Parser {
  private position = 0;
  private depth = 0;

  constructor(
    private readonly tokens: Token[],
    private readonly names: ExpressionNames,
  ) {}

  parse(): ExpressionValue {
    const value = this.level(0);
    if (this.position < this.tokens.length) throw new ExpressionError();
    return value;
  }

  private level(index: number): ExpressionValue {
    if (index === LEVELS.length) return this.prefixed();
    let value = this.level(index + 1);
    let operation: Operation | undefined;
    while ((operation = this.operator(LEVELS[index]))) value = operation(value, this.level(index + 1));
    return value;
  }

  private prefixed(): ExpressionValue {
    if (++this.depth > MAX_DEPTH) throw new ExpressionError();
    const prefix = this.operator(PREFIXES);
    const value = prefix ? prefix(this.prefixed()) : this.operand();
    this.depth--;
    return value;
  }

  private operand(): ExpressionValue {
    const token = this.tokens[this.position++];
    switch (token?.kind) {
      case 'number':
        return Number(token.source);
      case 'text':
        return token.source.slice(1, -1).replace(/\\([^])/gu, '$1');
      case 'word':
        return this.named(token.source);
      default:
        return this.group(token);
    }
  }

  private group(opening: Token | undefined): ExpressionValue {
    if (opening?.source !== '(') throw new ExpressionError();
    const value = this.level(0);
    if (this.tokens[this.position++]?.source !== ')') throw new ExpressionError();
    return value;
  }

  private named(word: string): ExpressionValue {
    if (Object.hasOwn(WORDS, word)) return WORDS[word];
    const names = this.names;
    const value = typeof names === 'function' ? names(word) : Object.hasOwn(names, word) ? names[word] : undefined;
    if (value === undefined) throw new ExpressionError();
    return value;
  }

  /** Takes the next token when it is one of the operators. */
  private operator<T>(operators: Readonly<Record<string, T>>): T | undefined {
    const token = this.tokens[this.position];
    if (token?.kind !== 'operator' || !Object.hasOwn(operators, token.source)) return undefined;
    this.position++;
    return operators[token.source];
  }
}

function toNumber(value: ExpressionValue): number {
  if (typeof value !== 'string') return Number(value);
  const text = value.trim();
  return text === '' || /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i.test(text) ? Number(text) : NaN;
}

function toTruth(value: ExpressionValue): boolean {
  return Boolean(value);
}

/** Loose: a number equals the text that writes it. */
export function equal(a: ExpressionValue, b: ExpressionValue): boolean {
  if (a === null || b === null || typeof a === typeof b) return a === b;
  return toNumber(a) === toNumber(b);
}

function identical(a: ExpressionValue, b: ExpressionValue): boolean {
  return a === b;
}

/** Two texts by their characters, all else as numbers. */
export function compare(
  a: ExpressionValue,
  b: ExpressionValue,
  holds: (x: number | string, y: number | string) => boolean,
): boolean {
  return typeof a === 'string' && typeof b === 'string' ? holds(a, b) : holds(toNumber(a), toNumber(b));
}
