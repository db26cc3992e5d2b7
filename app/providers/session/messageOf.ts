export const messageOf = (error: unknown): unknown => (error instanceof Error ? error.message : error);
