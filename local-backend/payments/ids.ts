import { randomBytes } from 'node:crypto';

export const randomId = (prefix: string) => `${prefix}_${randomBytes(12).toString('hex')}`;
