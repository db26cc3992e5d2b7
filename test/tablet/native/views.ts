import { soon } from './tasks';

interface Props {
  text?: string;
  display?: string;
  accessibilityLabel?: string;
  accessibilityState?: { disabled?: boolean };
  onClick?: boolean;
  onLayout?: boolean;
}

/** A view as React Native has Android make it. */
export interface View {
  tag: number;
  name: string;
  props: Props;
  handle: object;
  children: View[];
}

type Handler = (handle: object, type: string, event: object) => void;

const SCREEN = { x: 0, y: 0, width: 1280, height: 800 };

const roots = new Map<number, View[]>();
const greeted = new Set<number>();
let handleEvent: Handler;

const within = (views: View[]): View[] =>
  views.filter(({ props }) => props.display !== 'none').flatMap((view) => [view, ...within(view.children)]);

/** Every view that isn't hidden, in reading order. */
export const shown = (): View[] => within([...roots.values()].flat());

/** Tells the app what somebody did with a view. */
export const fire = (view: View, type: string, event: object = {}): void =>
  soon(() => {
    // React replaces views that change.
    const { handle } = shown().find(({ tag }) => tag === view.tag) ?? view;
    handleEvent(handle, type, { ...event, target: view.tag });
  });

/** What Android tells a view that has just come to the screen. */
function greet(view: View): void {
  if (greeted.has(view.tag)) return;
  greeted.add(view.tag);
  if (view.props.onLayout) fire(view, 'topLayout', { layout: SCREEN });
  if (view.name === 'RNCSafeAreaProvider') {
    fire(view, 'topInsetsChange', { insets: { top: 0, right: 0, bottom: 0, left: 0 }, frame: SCREEN });
  }
  if (view.name === 'RCTModalHostView') fire(view, 'topShow');
}

const copy = (view: View, props: Props, children: View[]): View => ({
  ...view,
  props: { ...view.props, ...props },
  children,
});

type Measured = (...sizes: number[]) => void;
const measure = (_: unknown, tell: Measured) => soon(() => tell(0, 0, SCREEN.width, SCREEN.height, 0, 0));
const measureInWindow = (_: unknown, tell: Measured) => soon(() => tell(0, 0, SCREEN.width, SCREEN.height));

export const viewManager = {
  createNode: (tag: number, name: string, _root: number, props: Props, handle: object): View => ({
    tag,
    name,
    props: { ...props },
    handle,
    children: [],
  }),
  cloneNodeWithNewProps: (view: View, props: Props) => copy(view, props, [...view.children]),
  cloneNodeWithNewChildren: (view: View) => copy(view, {}, []),
  cloneNodeWithNewChildrenAndProps: (view: View, props: Props) => copy(view, props, []),
  appendChild: (parent: View, child: View) => parent.children.push(child),
  createChildSet: (): View[] => [],
  appendChildToSet: (set: View[], child: View) => set.push(child),
  completeRoot(root: number, views: View[]) {
    roots.set(root, views);
    shown().forEach(greet);
  },
  registerEventHandler(handler: Handler) {
    handleEvent = handler;
  },
  dispatchCommand() {},
  measure,
  measureInWindow,
  setNativeProps() {},
  setIsJSResponder() {},
  sendAccessibilityEvent() {},
};

export const viewModules = {
  NativeDOMCxx: { linkRootNode: (_root: number, handle: object) => ({ handle }), measure, measureInWindow },
};
