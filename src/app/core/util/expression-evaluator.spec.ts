import { ExpressionEvaluator, ExpressionValue } from './expression-evaluator';

const { evaluate, evaluateCondition } = ExpressionEvaluator;

describe('ExpressionEvaluator', () => {
  it.each<[text: string, value: ExpressionValue]>([
    ['1 + 2 * 3', 7],
    ['(1 + 2) * 3', 9],
    ['10 / 4', 2.5],
    ['10 - 4 - 3', 3],
    ['5--3', 8],
    ['.5 + 1e1', 10.5],
    ['1 / 0', Infinity],
    ["'Male' == 'Male' && 3 > 2", true],
    ["'10' < '9'", true],
    ["10 < '9'", false],
    ['true && !false', true],
    ["0 || 'x'", 'x'],
    ["'0' && 2", 2],
    ['null + 3', 3],
    ["'' + 3", '3'],
    ["'a' - 1", NaN],
    ["3 == ' 3 '", true],
    ["3 === '3'", false],
    ['null == 0', false],
    ["true == '1'", true],
    ["'0x10' == 16", false],
    [String.raw`'it\'s' != "it's"`, false],
  ])('%s', (text, value) => {
    expect(evaluate(text)).toBe(value);
  });

  it.each(['', ' ', 'Yes', '1 +', '(1', "'open", '1 2', '1 = 1', 'a.b', 'constructor', '('.repeat(5000)])(
    'refuses %j, which then is no true condition',
    (text) => {
      expect(evaluate(text)).toBeUndefined();
      expect(evaluateCondition(text)).toBe(false);
    },
  );

  it('never runs a text', () => {
    const alarm = vi.fn();
    Object.assign(globalThis, { alarm });
    for (const text of ['alarm()', "this['alarm']()", '(() => alarm())()', '`${alarm()}`']) {
      expect(evaluate(text)).toBeUndefined();
    }
    expect(alarm).not.toHaveBeenCalled();
  });

  it('takes named values from a table or a lookup, which may ignore letter case', () => {
    expect(evaluate('count + 1', { count: 2 })).toBe(3);
    const values: Record<string, boolean> = { a: false, b: true, c: false };
    expect(evaluateCondition('!A && b || C', (name) => values[name.toLowerCase()])).toBe(true);
  });
});
