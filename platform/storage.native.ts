import AsyncStorage from '@react-native-async-storage/async-storage';
import { splitLongValues } from './splitLongValues';
import type * as Base from './storage';

export const storage: typeof Base.storage = splitLongValues(AsyncStorage);
