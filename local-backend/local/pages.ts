import { html, raw } from 'hono/html';
import type { SignInMail } from '../auth/inbox';
import type { PrintedTicket } from './printer';
import type { TicketLine } from './ticket';

const STYLE = raw(`
  body { margin: 0; padding: 32px; background: #f4f4f2; color: #1d1d1f; font: 16px/1.5 system-ui, sans-serif; }
  main { max-width: 720px; margin: auto; }
  h1 { font-size: 24px; }
  nav a { margin-right: 16px; color: #2457c5; }
  article { margin: 16px 0; padding: 16px 24px; border-radius: 12px; background: #fff; box-shadow: 0 1px 4px #0002; }
  time { color: #6b6b70; font-size: 14px; }
  .code { font: 600 32px ui-monospace, monospace; letter-spacing: 6px; }
  .paper { width: max-content; font: 14px/1.35 ui-monospace, monospace; }
  .paper span { white-space: break-spaces; word-break: break-all; }
  .paper p { margin: 0; min-height: 1.35em; width: calc(var(--columns) + 0.5ch); }
  .left { text-align: left; } .center { text-align: center; } .right { text-align: right; }
  .bold { font-weight: 700; }
  .wide.tall { font-size: 2em; }
  .wide:not(.tall), .tall:not(.wide) { display: inline-block; }
  .wide:not(.tall) { transform: scaleX(2); transform-origin: left; margin-right: var(--length); }
  .tall:not(.wide) { transform: scaleY(2); transform-origin: top; margin-bottom: calc(1.35em * var(--rows)); }
  .cut { border-top: 2px dashed #b5b5ba; margin-top: 12px; padding-top: 4px; }
`);

/** Looks again by itself, so that a code or a ticket appears while somebody waits for it. */
const page = (title: string, content: unknown) =>
  html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <meta http-equiv="refresh" content="3" />
        <title>${title}</title>
        <style>
          ${STYLE}
        </style>
      </head>
      <body>
        <main>
          <nav>
            <a href="/">Register</a><a href="/local/inbox">Sign-in codes</a
            ><a href="/local/printer">Printer</a><a href="/local/processor">Card processor</a>
          </nav>
          <h1>${title}</h1>
          ${content}
        </main>
      </body>
    </html>`;

const time = (iso: string) =>
  html`<time datetime="${iso}">${new Date(iso).toLocaleTimeString('en-US')}</time>`;

export const inboxPage = (mails: SignInMail[]) =>
  page(
    'Sign-in codes',
    mails.length === 0
      ? 'No code has been asked for yet. Enter your e-mail address in the register first.'
      : mails.map(
          (mail) =>
            html`<article>
              <div>${mail.email}</div>
              <div class="code">${mail.code}</div>
              ${time(mail.sentAt)}
            </article>`,
        ),
  );

const lineOf = ({ align, runs }: TicketLine, columns: number) =>
  html`<p class="${align}">
    ${runs.map(
      ({ text, bold, wide, tall }) =>
        html`<span
          class="${[bold && 'bold', wide && 'wide', tall && 'tall'].filter(Boolean).join(' ')}"
          style="--length: ${text.length}ch; --rows: ${Math.ceil(text.length / columns)}"
          >${text}</span
        >`,
    )}
  </p>`;

/** Narrow paper has 32 columns, wide paper 42; only the rules across it tell which one was meant. */
const columnsOf = (ticket: PrintedTicket) => /^(?:-+|=+)$/m.exec(ticket.text)?.[0].length ?? 42;

export const printerPage = (tickets: PrintedTicket[], port: number) =>
  page(
    'Printer',
    html`<p>
        A register in the browser prints here until it gets another printer. The address is 127.0.0.1, port
        ${port}.
      </p>
      ${tickets.map(
        (ticket) =>
          html`<article>
            ${time(ticket.printedAt)}
            <div class="paper" style="--columns: ${columnsOf(ticket)}ch">
              ${ticket.lines.map((line) => lineOf(line, columnsOf(ticket)))}
            </div>
            ${ticket.cut ? html`<div class="cut">Paper cut</div>` : ''}
            ${ticket.drawerOpened ? html`<div>Cash drawer opened</div>` : ''}
          </article>`,
      )}`,
  );

/** What the card processor grants to some accounts only. */
export interface Grants {
  can_increment: boolean;
  asks_for_tips: boolean;
}

const grant = (name: keyof Grants, isGranted: boolean, text: string) =>
  html`<article>
    <label
      ><input type="checkbox" name="${name}" onchange="form.submit()" ${isGranted ? raw('checked') : ''} />
      ${text}</label
    >
  </article>`;

export const processorPage = ({ can_increment, asks_for_tips }: Grants) =>
  page(
    'Card processor',
    html`<p>
        Not every restaurant's card account has these. Switch them off to see the register without them.
      </p>
      <form method="post">
        ${grant('can_increment', can_increment, 'A tip can be added to a typed card when its order is completed')}
        ${grant('asks_for_tips', asks_for_tips, 'Card readers ask for a tip')}
      </form>`,
  );
