export default function PosGuidedTourOverlay() {
  return null;
}
