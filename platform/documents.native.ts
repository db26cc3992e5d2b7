import { File, Paths } from 'expo-file-system';
import { printAsync, printToFileAsync } from 'expo-print';
import { isAvailableAsync, shareAsync } from 'expo-sharing';
import type * as Base from './documents';

export const printHtml: typeof Base.printHtml = (html) => printAsync({ html });

export const renderPdf: typeof Base.renderPdf = async (html) => {
  const { uri } = await printToFileAsync({ html });
  return { uri, name: new File(uri).name };
};

export const printPdf: typeof Base.printPdf = ({ uri }) => printAsync({ uri });

export const canWriteFiles: typeof Base.canWriteFiles = () => true;

export const writeTextFile: typeof Base.writeTextFile = async (name, text) => {
  const file = new File(Paths.cache, name);
  file.create({ overwrite: true });
  file.write(text);
  return { uri: file.uri, name };
};

export const canShareFiles: typeof Base.canShareFiles = isAvailableAsync;

export const shareFile: typeof Base.shareFile = ({ uri }, { mimeType, typeIdentifier, dialogTitle } = {}) =>
  shareAsync(uri, { mimeType, UTI: typeIdentifier, dialogTitle });
