import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import type { ReportsDesk } from './createDesk';
import type { ReportsState } from './state';

export const DeskContext = createContext<ReportsDesk | null>(null);

export function useDesk(): ReportsDesk {
  const desk = useContext(DeskContext);
  if (!desk) throw new Error('useDesk must be used within the reports tab');
  return desk;
}

export const useDeskState = <Selected>(select: (state: ReportsState) => Selected): Selected =>
  useStore(useDesk().store, select);
