import { type ComponentProps, type ReactNode, useEffect } from 'react';
import { AppModal } from '../../ui/AppModal';
import { type dialogRoom, frameIn } from '../../ui/dialogRoom';
import { DialogTitleBar } from '../../ui/DialogTitleBar';

interface TenderFrameProps extends Pick<ComponentProps<typeof DialogTitleBar>, 'icon' | 'title' | 'onClose'> {
  width: number;
  /** For dialogs in which somebody types on the screen's keyboard. */
  room?: ReturnType<typeof dialogRoom>;
  isCalledOff?: boolean;
  children: ReactNode;
}

/** The frame of the dialogs that take one tender. */
export function TenderFrame({ width, room, isCalledOff, children, ...titleBar }: TenderFrameProps) {
  const { onClose } = titleBar;
  useEffect(() => {
    if (isCalledOff) onClose();
  }, [isCalledOff, onClose]);
  return (
    <AppModal visible onRequestClose={titleBar.onClose} width={width} {...(room && frameIn(room))}>
      <DialogTitleBar {...titleBar} />
      {children}
    </AppModal>
  );
}
