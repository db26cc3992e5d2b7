import type { ReactNode } from 'react';

/** The router's view of an app with these screens, by the paths of their files. */
export const pagesOf = (screens: Record<string, () => ReactNode>) =>
  Object.assign((key: string) => ({ default: screens[key] }), {
    keys: () => Object.keys(screens),
    resolve: (key: string) => key,
    id: 'pages',
  });
