import { Image, StyleSheet } from 'react-native';
import type { PictureProps } from './picture';

export const Picture = ({ uri, onError }: PictureProps) => (
  <Image source={{ uri }} resizeMode="cover" fadeDuration={0} onError={onError} style={styles.fill} />
);

const styles = StyleSheet.create({ fill: { width: '100%', height: '100%' } });
