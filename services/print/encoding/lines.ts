import type { PrintMarkup } from '../types';

// Texts given to these are markup already: pass inserted values through escapeMarkup first.

export const bold = (text: string): string => `<b>${text}</b>`;
/** Double width and height: only on lines without a right column, whose characters are counted. */
export const big = (text: string): string => `<font size='big'>${text}</font>`;
export const tall = (text: string): string => `<font size='tall'>${text}</font>`;

export const leftLine = (text: string): PrintMarkup => `[L]${text}\n`;
export const centerLine = (text: string): PrintMarkup => `[C]${text}\n`;
/** The right text ends at the paper's edge. */
export const columnLine = (left: string, right: string): PrintMarkup => `[L]${left}[R]${right}\n`;

export const thinRule = (lineWidth: number): PrintMarkup => centerLine('-'.repeat(lineWidth));
export const thickRule = (lineWidth: number): PrintMarkup => centerLine('='.repeat(lineWidth));
