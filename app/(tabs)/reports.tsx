import { TabPlaceholder } from '../../components/shell/TabPlaceholder';

export default function ReportsScreen() {
  return <TabPlaceholder name="reports" />;
}
