import type { CSSProperties } from 'react';

export interface PictureProps {
  uri: string;
  /** The picture could not be loaded. */
  onError: () => void;
}

const FILL: CSSProperties = { width: '100%', height: '100%', objectFit: 'cover' };

/**
 * Fills its frame. The browser's own element costs a fraction of the toolkit's, which measures each picture;
 * a menu draws dozens of them with every key that is typed into its search.
 */
export const Picture = ({ uri, onError }: PictureProps) => (
  <img src={uri} alt="" draggable={false} onError={onError} style={FILL} />
);
