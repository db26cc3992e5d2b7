import { edgeFunction } from '../_shared/edgeFunction.ts';
import { moneyStep } from '../_shared/moneyStep.ts';

Deno.serve(edgeFunction(moneyStep('capture')));
