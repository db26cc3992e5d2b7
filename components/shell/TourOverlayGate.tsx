import { useEffect, useState, type ComponentType } from 'react';
import { usePosTour } from '../tour/engine/context';
import { loadedAhead } from '../ui/lazyScreen';

const loadOverlay = loadedAhead(() => import('../tour/PosGuidedTourOverlay'));

/** The training's overlay, which exists only while somebody is in the training. */
export function TourOverlayGate() {
  const { isOpen, closeTour } = usePosTour();
  const [Overlay, setOverlay] = useState<ComponentType | null>(null);
  useEffect(() => {
    if (!isOpen || Overlay) return;
    // Without its overlay an open tour couldn't be left, and would keep bringing staff back to its tab.
    loadOverlay().then((module) => setOverlay(() => module.default), closeTour);
  }, [isOpen, Overlay, closeTour]);
  return isOpen && Overlay ? <Overlay /> : null;
}
