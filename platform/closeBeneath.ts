import type { View } from 'react-native';

/** In the browser, views are elements of the page. */
const elementOf = (view: View | null | undefined) =>
  view instanceof HTMLElement ? (view as HTMLElement) : null;

/** Keeps the keyboard and screen readers from what lies beneath a view, but for one part. Returns what ends that. */
export function closeBeneath(view: View | null, open?: View | null): () => void {
  const exception = elementOf(open);
  const closed: HTMLElement[] = [];
  const close = (element: Element | null | undefined) => {
    if (!(element instanceof HTMLElement) || element === exception) return;
    if (exception && element.contains(exception)) {
      for (const part of element.children) close(part);
    } else if (!element.inert) {
      element.inert = true;
      closed.push(element);
    }
  };
  for (
    let beneath = elementOf(view)?.previousElementSibling;
    beneath;
    beneath = beneath.previousElementSibling
  ) {
    close(beneath);
  }
  return () => {
    for (const element of closed) element.inert = false;
  };
}
