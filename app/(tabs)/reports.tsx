import { lazyScreen } from '../../components/ui/lazyScreen';

export * from '../../components/reports/flows';

export default lazyScreen(() => import('../../components/reports/ReportsScreen'));
