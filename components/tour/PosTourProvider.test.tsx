import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { ExpoRoot, Slot } from 'expo-router';
import { useEffect, useLayoutEffect, useState } from 'react';
import { Text } from 'react-native';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { pagesOf } from '../../test/pagesOf';
import { usePosTour, usePosTourScreenHook } from './engine/context';
import { POS_TRAINING_STORAGE_KEY } from './engine/progress';
import { PosTourProvider } from './PosTourProvider';
import { TourTarget } from './TourTarget';

let tour: ReturnType<typeof usePosTour>;
const hook = vi.fn();

function Probe() {
  const current = usePosTour();
  useLayoutEffect(() => {
    tour = current;
  });
  return null;
}

function Shell() {
  return (
    <PosTourProvider>
      <TourTarget id="tab-reports" testID="tab-reports" />
      <Slot />
      <Probe />
    </PosTourProvider>
  );
}

function Menu() {
  return (
    <TourTarget id="pos-category-tabs" testID="pos-category-tabs" interactiveEvent="pos-category-tap">
      <Text>Drinks</Text>
    </TourTarget>
  );
}

function Reports() {
  usePosTourScreenHook('reports', hook);
  const [hasLoaded, setHasLoaded] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setHasLoaded(true), 3000);
    return () => clearTimeout(timer);
  }, []);
  return (
    <>
      {hasLoaded ? <TourTarget id="reports-header-tabs" testID="reports-header-tabs" /> : null}
      <TourTarget id="reports-date-strip" testID="reports-date-strip" />
      <TourTarget id="reports-close-shift-btn" testID="reports-close-shift-btn" />
    </>
  );
}

const pages = pagesOf({
  './(tabs)/_layout.tsx': Shell,
  './(tabs)/pos.tsx': Menu,
  './(tabs)/reports.tsx': Reports,
  './(tabs)/orders.tsx': Probe,
  './(tabs)/dispatch.tsx': Probe,
});

const places: Record<string, [x: number, y: number]> = {};

const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const start = async () => {
  render(<ExpoRoot context={pages} location="/pos" />);
  await wait(10);
};
const tap = () => fireEvent.pointerUp(screen.getByText('Drinks'));

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(places, {
    'tab-reports': [0, 300],
    'pos-category-tabs': [120, 60],
    'reports-date-strip': [120, 100],
    'reports-header-tabs': [120, 20],
    'reports-close-shift-btn': [900, 60],
  });
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    const place = places[this.dataset.testid ?? ''];
    return place ? new DOMRect(...place, 100, 40) : new DOMRect();
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('guided tour', () => {
  it('goes on by itself after the awaited tap, one step however often somebody taps', async () => {
    await start();
    act(() => tour.startFullTraining());
    tap();
    await wait(900);
    expect(tour.stepIndex).toBe(0);

    act(() => tour.nextStep());
    await wait(150);
    expect(tour).toMatchObject({ activeTargetId: 'pos-category-tabs', targetRect: { x: 120, y: 60 } });
    tap();
    tap();
    expect(tour.liveActionDone).toBe(true);
    await wait(849);
    expect(tour.stepIndex).toBe(1);
    await wait(2000);
    expect(tour).toMatchObject({ stepIndex: 2, liveActionDone: false });
  });

  it.each([
    ['Next', () => tour.nextStep(), { stepIndex: 2 }],
    ['Back', () => tour.prevStep(), { stepIndex: 0 }],
    ['closing', () => tour.closeTour(), { isOpen: false, stepIndex: 1, currentStep: null }],
  ])('lets %s replace the step that was about to follow', async (_name, move, expected) => {
    await start();
    act(() => tour.startFullTraining());
    act(() => tour.goToStepIndex(1));
    tap();
    await wait(300);
    act(move);
    await wait(2000);
    expect(tour).toMatchObject(expected);
  });

  it('brings up the screen of a step, lets it prepare itself and measures it again once it rests', async () => {
    await start();
    act(() => tour.startModule('close-shift'));
    expect(tour.targetRect).toBeNull();
    await wait(1100);
    expect(tour).toMatchObject({
      activeTargetId: 'reports-date-strip',
      currentStep: { id: 'shift-1-reports' },
    });

    act(() => tour.nextStep());
    expect(hook).toHaveBeenLastCalledWith({ reportSection: 'sales' }, tour.currentStep);
    await wait(200);
    expect(tour.targetRect).toMatchObject({ x: 900, y: 60 });
    places['reports-close-shift-btn'] = [700, 80];
    await wait(500);
    expect(tour.targetRect).toMatchObject({ x: 700, y: 80 });
  });

  it('falls back to an element that is on screen, and to none', async () => {
    await start();
    act(() => tour.startModule('close-shift'));
    places['reports-date-strip'] = [-500, 100];
    await wait(1100);
    expect(tour.activeTargetId).toBe('tab-reports');
    act(() => tour.startModule('payments'));
    await wait(1200);
    expect(tour).toMatchObject({ isOpen: true, targetRect: null });
  });

  it('moves the light to the element that a slow screen shows at last, and follows it', async () => {
    await start();
    act(() => tour.startModule('close-shift'));
    await wait(2000);
    expect(tour.activeTargetId).toBe('reports-date-strip');
    await wait(1100);
    await wait(300);
    expect(tour).toMatchObject({ activeTargetId: 'reports-header-tabs', targetRect: { y: 20 } });
    places['reports-header-tabs'] = [120, 44];
    await wait(300);
    expect(tour.targetRect).toMatchObject({ y: 44 });
  });

  it('completes a module only when somebody goes forward past its end, and remembers it', async () => {
    await start();
    act(() => tour.startFullTraining());
    act(() => tour.jumpToModule('dispatch'));
    act(() => tour.prevStep());
    expect(tour.currentStep?.moduleId).toBe('cancel-refund');
    expect(tour.completedModules).toEqual([]);
    act(() => tour.nextStep());
    expect(tour.completedModules).toEqual(['cancel-refund']);

    act(() => tour.startModule('payments'));
    act(() => tour.goToStepIndex(99));
    act(() => tour.nextStep());
    expect(tour).toMatchObject({
      isOpen: true,
      showCelebration: true,
      celebrationScope: 'module',
      celebrationModuleId: 'payments',
      currentStep: null,
    });
    const stored = JSON.parse((await AsyncStorage.getItem(POS_TRAINING_STORAGE_KEY)) ?? '');
    expect(stored.completedModules).toEqual(['cancel-refund', 'payments']);

    act(() => tour.prevStep());
    expect(tour.currentStep?.id).toBe('pay-3-collect');
    await act(() => tour.resetTrainingProgress());
    expect(tour).toMatchObject({ completedModules: [], stepIndex: 2 });
  });
});
