import type { PromptInputs, PromptType } from './prompt.types';
import { CONSENTS } from './types/consents';
import { DETAILS } from './types/details';
import { NOTICES } from './types/notices';
import type { PromptRows } from './types/parts';
import { PLACES } from './types/places';
import { POLICIES, policyPrompt } from './types/policies';

export const PROMPT_TYPES: PromptRows = { ...POLICIES, ...CONSENTS, ...NOTICES, ...PLACES, ...DETAILS };

/** A type that nobody knows is a policy prompt without controls, which can still be closed. */
export function promptTypeOf(inputs: PromptInputs): PromptType {
  return Object.hasOwn(PROMPT_TYPES, inputs.type) ? PROMPT_TYPES[inputs.type](inputs) : policyPrompt(inputs, []);
}
