export type Log = (message: string) => void;

export const consoleLog: Log = (message) => console.log(message);

export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));
