import { Linking } from 'react-native';
import type * as Base from './browser';

export const openAddress: typeof Base.openAddress = async (address) => {
  await Linking.openURL(address);
};
