import AsyncStorage from '@react-native-async-storage/async-storage';
import type * as Base from './storage';
import { splitLongValues } from './splitLongValues';

export const storage: typeof Base.storage = splitLongValues(AsyncStorage);
