import { randomUUID } from 'expo-crypto';
import type * as Base from './uuid';

export const randomUuid: typeof Base.randomUuid = randomUUID;
