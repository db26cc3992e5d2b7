import AsyncStorage from '@react-native-async-storage/async-storage';
import { rememberValues } from './rememberValues';
import { splitLongValues } from './splitLongValues';
import type * as Base from './storage';

export const storage: typeof Base.storage = rememberValues(splitLongValues(AsyncStorage));
