/** The service names its version with refusals only. Without it the client library does not read their codes. */
export const signInRefusal = (body: object, status: number): Response =>
  Response.json(body, { status, headers: { 'x-supabase-api-version': '2024-01-01' } });
