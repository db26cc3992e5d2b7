import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import * as keepAwake from '../../platform/keepAwake';
import { useKeepAwakeStatus, useScreenKeepAwake } from './useScreenKeepAwake';

vi.mock('../../platform/keepAwake');
const { holdScreenAwake, releaseScreen } = vi.mocked(keepAwake);

it('asks again when the app returns and tells everybody what came of it', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  holdScreenAwake.mockRejectedValueOnce(new Error('hidden')).mockResolvedValue();
  releaseScreen.mockResolvedValue();
  const { result } = renderHook(useKeepAwakeStatus);
  const holder = renderHook(() => useScreenKeepAwake('counter'));
  await waitFor(() => expect(console.warn).toHaveBeenCalled());
  expect(result.current.isKeepAwakeActive).toBe(false);

  act(() => void document.dispatchEvent(new Event('visibilitychange')));
  await waitFor(() => expect(result.current.isKeepAwakeActive).toBe(true));

  holder.unmount();
  expect(releaseScreen).toHaveBeenCalledWith('counter');
});
