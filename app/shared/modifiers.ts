export interface ModifierOption {
  id?: string | number | null;
  name?: string | null;
  [field: string]: unknown;
}

export type ChosenModifier = ModifierOption & { quantity: number; group_id: string | number };

export interface MissingModifierGroup {
  groupId: string | number;
  name: string;
  required: number;
  selected: number;
}

export interface ExceededModifierGroup {
  groupId: string | number;
  name: string;
  limit: number;
  selected: number;
}

export interface InvalidModifierSelection {
  /** Absent when the selection named no group. */
  groupId?: string | number;
  selection: unknown;
  reason: 'option_not_in_group' | 'unknown_group' | 'option_not_found';
}

export interface ModifierValidation {
  valid: boolean;
  errors: string[];
  missing: MissingModifierGroup[];
  exceeded: ExceededModifierGroup[];
  invalid: InvalidModifierSelection[];
  missingGroup: MissingModifierGroup | null;
  resolvedByGroup: Record<string, ChosenModifier[]>;
}
