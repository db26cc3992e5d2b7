import { create, type StoreApi, type UseBoundStore } from 'zustand';
import { registerResetOnScopeChange } from '../../../app/utils/authStorage';

type LastingView<View> = UseBoundStore<StoreApi<View & { page: number }>>;

/** What staff want to see of a list. Whoever comes back from another tab finds it as it was, until somebody signs out. */
export function lastingView<View extends object>(initial: View): LastingView<View> {
  const useView = create(() => ({ ...initial, page: 1 }));
  registerResetOnScopeChange(({ scopeVersion }) => {
    const isSignOut = scopeVersion === undefined;
    if (isSignOut) useView.setState(useView.getInitialState(), true);
  });
  return useView;
}
