import { createContext, useContext } from 'react';
import type { TerminalContextValue } from '../../services/terminal/types';

export type { TerminalContextValue };

/** Outside the provider every member is missing. */
const TerminalContext = createContext<TerminalContextValue>(Object.create(Object.prototype));
export default TerminalContext;

export const useTerminal = (): TerminalContextValue => useContext(TerminalContext);
