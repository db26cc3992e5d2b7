/** The layout draws the menu, which stays there when another tab is shown. */
export default function MenuTab() {
  return null;
}
