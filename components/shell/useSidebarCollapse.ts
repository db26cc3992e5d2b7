import { useEffect, useState } from 'react';
import { storage } from '../../platform/storage';

const KEY = '@pos_sidebar_collapsed';

/** `isCollapsed` is null until the device has told how it was left, so that the sidebar never jumps at the start. */
export function useSidebarCollapse() {
  const [isCollapsed, setIsCollapsed] = useState<boolean | null>(null);

  useEffect(() => {
    let isMounted = true;
    const restore = (value: string | null) => {
      if (isMounted) setIsCollapsed(value === 'true');
    };
    storage.getItem(KEY).then(restore, () => restore(null));
    return () => {
      isMounted = false;
    };
  }, []);

  const toggle = () => {
    setIsCollapsed(!isCollapsed);
    storage.setItem(KEY, String(!isCollapsed)).catch(() => {});
  };
  return { isCollapsed, toggle };
}
