import { Dimensions } from 'react-native';

export const PANEL_WIDTH = Math.min(420, Math.max(310, Dimensions.get('window').width * 0.3));
