import { edgeFunction } from '../_shared/edgeFunction.ts';
import { moneyStep } from '../_shared/moneyStep.ts';

// For other programs: the register gives money back by cancelling the order.
Deno.serve(edgeFunction(moneyStep('refund')));
