interface TextRun {
  text: string;
  bold: boolean;
  wide: boolean;
  tall: boolean;
}

export interface TicketLine {
  align: 'left' | 'center' | 'right';
  runs: TextRun[];
}

export interface Ticket {
  lines: TicketLine[];
  cut: boolean;
  drawerOpened: boolean;
}

const ALIGNMENTS = ['left', 'center', 'right'] as const;
const [ESC, GS, LF] = [0x1b, 0x1d, 0x0a];
/** Number of bytes that follow each command. */
const ESC_COMMANDS: Record<string, number> = { '@': 0, a: 1, E: 1, p: 3 };
const GS_COMMANDS: Record<string, number> = { '!': 1, V: 2 };

/** Reads the bytes for a receipt printer as the paper would show them. */
export function readTicket(bytes: Uint8Array): Ticket {
  const ticket: Ticket = { lines: [], cut: false, drawerOpened: false };
  let style = { bold: false, wide: false, tall: false };
  let line: TicketLine = { align: 'left', runs: [] };

  const command = (name: string, value: number) => {
    if (name === 'ESC @') {
      style = { bold: false, wide: false, tall: false };
      line.align = 'left';
    } else if (name === 'ESC a') line.align = ALIGNMENTS[value] ?? 'left';
    else if (name === 'ESC E') style = { ...style, bold: value === 1 };
    else if (name === 'ESC p') ticket.drawerOpened = true;
    else if (name === 'GS !') style = { ...style, wide: value >= 0x10, tall: value % 0x10 > 0 };
    else if (name === 'GS V') ticket.cut = true;
  };

  for (let at = 0; at < bytes.length; at += 1) {
    const byte = bytes[at] ?? 0;
    if (byte === ESC || byte === GS) {
      const letter = String.fromCharCode(bytes[at + 1] ?? 0);
      command(`${byte === ESC ? 'ESC' : 'GS'} ${letter}`, bytes[at + 2] ?? 0);
      at += 1 + ((byte === ESC ? ESC_COMMANDS : GS_COMMANDS)[letter] ?? 0);
    } else if (byte === LF) {
      ticket.lines.push(line);
      line = { align: line.align, runs: [] };
    } else {
      const last = line.runs.at(-1);
      const { bold, wide, tall } = style;
      if (last && last.bold === bold && last.wide === wide && last.tall === tall)
        last.text += String.fromCharCode(byte);
      else line.runs.push({ text: String.fromCharCode(byte), ...style });
    }
  }
  if (line.runs.length > 0) ticket.lines.push(line);
  return ticket;
}

export const plainText = (ticket: Ticket): string =>
  ticket.lines.map((line) => line.runs.map((run) => run.text).join('')).join('\n');
