import { lazy, Suspense, type ComponentType, type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Colors } from '../theme';
import { Loading } from './Loading';

type Load<Props> = () => Promise<{ default: ComponentType<Props> }>;

const known = new Set<() => Promise<unknown>>();
let isStartOver = false;

const loadEarly = (prepare: () => Promise<unknown>) => prepare().catch(() => {});

function onDemand<Props extends object>(load: Load<Props>, placeholder: ReactNode): ComponentType<Props> {
  let Loaded: ComponentType<Props> | undefined;
  const prepare = async () => {
    const part = await load();
    Loaded = part.default;
    return part;
  };
  known.add(prepare);
  // A part inside another one is heard of when that one is first shown.
  if (isStartOver) void loadEarly(prepare);
  return function OnDemand(props: Props) {
    // React delays whatever it had to wait for, and remembers a failure for ever. So what is loaded is shown as it is,
    // and the next attempt gets a component of its own.
    const [Part] = useState(() => Loaded ?? lazy(prepare));
    return (
      <Suspense fallback={placeholder}>
        <Part {...props} />
      </Suspense>
    );
  };
}

/** A screen whose code is loaded when it is first shown, so that the app starts without it. */
export const lazyScreen = (load: Load<object>): ComponentType =>
  onDemand(load, <Loading style={styles.waiting} />);

/** Dialogs whose code is loaded when the first of them opens. From then on they are there, visible or not. */
export function lazyDialog<Props extends object>(load: Load<Props>) {
  const Dialog = onDemand(load, null);
  return function LazyDialog(props: Props & { visible: boolean }) {
    const [wasOpened, setWasOpened] = useState(props.visible);
    if (props.visible && !wasOpened) setWasOpened(true);
    return wasOpened ? <Dialog {...props} /> : null;
  };
}

/** Code that no component stands for, but that must be there when the network is gone. */
export function loadedAhead<Part>(load: () => Promise<Part>): () => Promise<Part> {
  known.add(load);
  return load;
}

/** Loads the rest once the first screen stands: when the network is gone, it is too late. */
export async function loadOtherScreens(): Promise<void> {
  isStartOver = true;
  for (const prepare of known) await loadEarly(prepare);
}

const styles = StyleSheet.create({
  waiting: { backgroundColor: Colors.background },
});
