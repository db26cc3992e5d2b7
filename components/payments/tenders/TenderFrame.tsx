import type { ComponentProps, ReactNode } from 'react';
import { AppModal } from '../../ui/AppModal';
import { DialogTitleBar } from '../../ui/DialogTitleBar';

interface TenderFrameProps extends Pick<ComponentProps<typeof DialogTitleBar>, 'icon' | 'title' | 'onClose'> {
  width: number;
  children: ReactNode;
}

/** The frame of the dialogs that take one tender. */
export function TenderFrame({ width, children, ...titleBar }: TenderFrameProps) {
  return (
    <AppModal visible onRequestClose={titleBar.onClose} width={width}>
      <DialogTitleBar {...titleBar} />
      {children}
    </AppModal>
  );
}
