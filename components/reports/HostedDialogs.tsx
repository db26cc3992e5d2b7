import { getBusinessDayBounds } from '../../app/utils/businessDay';
import { formatUsDateTime } from '../../app/utils/money';
import { ThermalPrintPreviewModal } from '../printing/PrintJobPreviewModal';
import { ReceiptPreviewModal } from '../printing/ReceiptPreviewModal';
import { confirmCloseShiftFlow } from './closeShift/closeShiftActions';
import CloseShiftModal from './CloseShiftModal';
import { useDesk, useDeskState } from './desk/context';
import { CalendarDialog } from './period/CalendarDialog';

export const HostedDialogs = () => (
  <>
    <CalendarDialog />
    <Previews />
    <CloseShift />
  </>
);

function Previews() {
  const { store, restaurantInfo } = useDesk();
  const preview = useDeskState((state) => state.printPreview);
  const order = useDeskState((state) => state.receiptOrder);
  return (
    <>
      <ThermalPrintPreviewModal
        visible={preview !== null}
        job={preview?.job ?? null}
        title={preview?.title}
        onClose={() => store.setState({ printPreview: null })}
      />
      <ReceiptPreviewModal
        visible={order !== null}
        order={order}
        restaurant={restaurantInfo}
        showPrintButton={false}
        onClose={() => store.setState({ receiptOrder: null })}
      />
    </>
  );
}

function CloseShift() {
  const desk = useDesk();
  const { store, restaurantInfo, zone } = desk;
  const isVisible = useDeskState((state) => state.closeShiftModalVisible);
  const isLoading = useDeskState((state) => state.closeShiftLoading);
  const isSubmitting = useDeskState((state) => state.closeShiftSubmitting);
  const preview = useDeskState((state) => state.closeShiftPreview);
  const openShifts = useDeskState((state) => state.closeShiftOpenDrivers);
  const hide = () => store.setState({ closeShiftModalVisible: false });
  return (
    <CloseShiftModal
      visible={isVisible}
      loading={isLoading}
      submitting={isSubmitting}
      restaurantName={restaurantInfo.name}
      dateLabel={formatUsDateTime(getBusinessDayBounds(zone).startDate, zone)}
      preview={preview}
      openDriverShifts={openShifts}
      onClose={hide}
      onConfirm={(choice) => void confirmCloseShiftFlow({ ...desk.record(), ...choice })}
      onOpenDriversTab={() => {
        hide();
        desk.openSection('drivers');
      }}
    />
  );
}
