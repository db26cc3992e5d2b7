import { textField } from '../../services/supabase/errors';

/** What a failure says; the backend client's own are no `Error`s. */
export const messageOf = (error: unknown): unknown => textField(error, 'message') || error;
