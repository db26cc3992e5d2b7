import { useDispatchBoard } from './board/board';
import { setBoardState, useBoardState } from './board/boardState';
import { Confirmations } from './Confirmations';
import { DispatchOrderDetailModal } from './OrderDetailModal';
import { DriverRapportPreviewModal } from './RapportPreviewModal';
import { ShiftSettlementModal } from './shifts/ShiftSettlementModal';

const closeOrder = () => setBoardState({ detailOrderId: null });
const closeShifts = () => setBoardState({ showSettlementModal: false });
const closeRapport = () => setBoardState({ printedRapport: null });

/** What lies over the board. A later one of these lies over an earlier one. */
export function Dialogs() {
  const { ordersById } = useDispatchBoard();
  // The order as it is now, and nothing once it has left the board.
  const order = useBoardState(({ detailOrderId: id }) => (id ? ordersById.get(id) : undefined));
  const hasShifts = useBoardState((board) => board.showSettlementModal && !board.confirmSettleShift);
  const rapport = useBoardState((board) => board.printedRapport);
  return (
    <>
      {order ? <DispatchOrderDetailModal order={order} onClose={closeOrder} /> : null}
      {hasShifts ? <ShiftSettlementModal onClose={closeShifts} /> : null}
      {rapport ? <DriverRapportPreviewModal {...rapport} onClose={closeRapport} /> : null}
      <Confirmations />
    </>
  );
}
