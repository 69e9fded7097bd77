import { Pipe, type PipeTransform } from '@angular/core';
import { SELF_RELATION } from '../../../core/constants/codes';

export interface Relation {
  code: string;
  controls?: { section?: { gender?: { code?: string | null } | null } | null } | null;
}

/** The relationships open to a gender. */
@Pipe({ name: 'relationFilter' })
export class RelationFilterPipe implements PipeTransform {
  transform<T extends { code: string }>(
    relations: T[] | null | undefined,
    gender: string | null | undefined,
    hideSelf: boolean | null | undefined = false,
  ): T[] {
    if (!gender) return relations ?? [];
    return (relations ?? []).filter((relation) => {
      const needed = (relation as Relation).controls?.section?.gender?.code;
      return !(hideSelf && relation.code === SELF_RELATION) && (!needed || needed === 'A' || needed === gender);
    });
  }
}
