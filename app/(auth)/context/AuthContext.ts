export {
  default,
  SessionProvider as AuthProvider,
  useSession as useAuth,
} from '../../providers/SessionProvider';
