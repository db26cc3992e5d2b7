export {
  default,
  TenantScopeProvider as RestaurantProvider,
  useTenantScope as useRestaurant,
} from '../../providers/TenantScope';
