import { PACKAGE_WORKFLOWS, type PackageWorkflow } from '../../core/constants/rules';
import type { HealthPackage } from '../data/packages.types';

export type WorkflowStep = (typeof PACKAGE_WORKFLOWS)[PackageWorkflow][number];

/** A step, and the list that it stands in. */
export interface WorkflowPlace {
  workflow: PackageWorkflow;
  step: WorkflowStep;
}

/** The step that follows; the last one of a package's own list leads to the list of the chosen mode of service. */
export function nextPlace({ workflow, step }: WorkflowPlace, visitType?: string): WorkflowPlace | undefined {
  const steps: readonly WorkflowStep[] = PACKAGE_WORKFLOWS[workflow];
  const next = steps.at(steps.indexOf(step) + 1);
  if (next) return { workflow, step: next };
  const isFirst = workflow === 'PACKAGE' || workflow === 'ORDERSET';
  if (!isFirst || (visitType !== 'CLINIC' && visitType !== 'HOMECARE')) return undefined;
  return firstPlace(`${workflow}${visitType}`);
}

export function firstPlace(workflow: PackageWorkflow): WorkflowPlace {
  return { workflow, step: PACKAGE_WORKFLOWS[workflow][0] };
}

export function indicatorOf(chosen: HealthPackage | undefined): 'ORDERSET' | 'PACKAGE' {
  return chosen?.packageDtls?.pacakgeIndicator === 'PACKAGE' ? 'PACKAGE' : 'ORDERSET';
}
