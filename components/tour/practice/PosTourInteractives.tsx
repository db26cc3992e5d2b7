import type { ComponentType } from 'react';
import type { InteractiveId } from '../catalogue/types';
import { DispatchKitchenGateWidget } from './DispatchKitchenGateWidget';
import { OrderUpdateRulesQuiz } from './OrderUpdateRulesQuiz';
import { CancelRefundOutcomeExplorer, CloseShiftGuardsInspector } from './outcomeExplorers';
import { SplitPaymentMiniSim } from './SplitPaymentMiniSim';

const WIDGETS: Record<InteractiveId, ComponentType> = {
  'split-payment': SplitPaymentMiniSim,
  'update-rules-quiz': OrderUpdateRulesQuiz,
  'cancel-refund-outcomes': CancelRefundOutcomeExplorer,
  'dispatch-kitchen-gate': DispatchKitchenGateWidget,
  'close-shift-guards': CloseShiftGuardsInspector,
};

/** Tries out a rule on made-up tickets. Nothing in it reaches an order, a payment or the training's progress. */
export default function PosTourInteractives({ interactiveId }: { interactiveId: InteractiveId }) {
  const Widget = WIDGETS[interactiveId];
  return <Widget />;
}
