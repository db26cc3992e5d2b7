/** A file that the device keeps for a while, to be printed or shared. */
export interface DeviceFile {
  uri: string;
  name: string;
}

export interface ShareOptions {
  mimeType?: string;
  /** The type by its identifier on Apple's systems. */
  typeIdentifier?: string;
  dialogTitle?: string;
}

// A page can't write files. It keeps the text until someone prints or shares it.
const contents = new WeakMap<DeviceFile, { text: string; isDocument: boolean }>();

const PRINTS_WITHIN_MS = 10_000;

/** Hands an HTML document to the system's print dialog. */
export function printHtml(html: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const frame = document.createElement('iframe');
    // Scripts in the document stay off; without modals the browser ignores the call to print.
    frame.setAttribute('sandbox', 'allow-same-origin allow-modals');
    frame.style.cssText = 'position:fixed;left:-10000px;width:800px;height:600px;border:0';
    frame.srcdoc = html;
    const closed = new AbortController();
    const close = () => {
      closed.abort();
      frame.remove();
    };
    const timer = setTimeout(() => {
      close();
      reject(new Error('The browser did not open its print dialog.'));
    }, PRINTS_WITHIN_MS);
    frame.addEventListener('load', () => {
      const page = frame.contentWindow;
      // From the frame's own events nothing may go on directly: the browser drops what they queue, since the frame may
      // run no scripts, and the app would never draw again.
      const goOn = () => {
        clearTimeout(timer);
        setTimeout(resolve);
      };
      // Safari runs no listeners on such a frame, only those of the page around it.
      for (const target of [page, window]) {
        target?.addEventListener('beforeprint', goOn, closed);
        target?.addEventListener('afterprint', () => setTimeout(close), closed);
      }
      page?.print();
    });
    document.body.append(frame);
  });
}

/** Renders an HTML document to a PDF file. A browser does so in its print dialog, once the file is used. */
export async function renderPdf(html: string): Promise<DeviceFile> {
  return keep('document.pdf', { text: html, isDocument: true });
}

/** Opens the system's print dialog for a rendered PDF file. */
export function printPdf(file: DeviceFile): Promise<void> {
  return printHtml(contentOf(file).text);
}

export function canWriteFiles(): boolean {
  return true;
}

/** Writes a text as UTF-8 into the cache directory, over an earlier file of that name. */
export async function writeTextFile(name: string, text: string): Promise<DeviceFile> {
  return keep(name, { text, isDocument: false });
}

export async function canShareFiles(): Promise<boolean> {
  return true;
}

/** Opens the system's share sheet for a file. A browser downloads it. */
export async function shareFile(file: DeviceFile, options: ShareOptions = {}): Promise<void> {
  const { text, isDocument } = contentOf(file);
  if (isDocument) {
    await printHtml(text);
    return;
  }
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([text], { type: options.mimeType ?? 'text/plain' }));
  link.download = file.name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

function keep(name: string, content: { text: string; isDocument: boolean }): DeviceFile {
  const file = { uri: `page:${name}`, name };
  contents.set(file, content);
  return file;
}

function contentOf(file: DeviceFile): { text: string; isDocument: boolean } {
  const content = contents.get(file);
  if (!content) throw new Error(`There is no file ${file.name}.`);
  return content;
}
