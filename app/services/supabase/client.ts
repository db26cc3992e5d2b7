export {
  bindSupabaseAutoRefresh,
  getFreshAccessToken,
  refreshSessionNow,
  supabase,
  supabase as default,
} from './connection';
export { EdgeFunctionError, isNetworkError } from './errors';
export { invokeEdge, type EdgeCallOptions } from './invokeEdge';
