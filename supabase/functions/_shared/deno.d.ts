/** What edge functions use of their runtime. */
declare namespace Deno {
  function serve(handler: (request: Request) => Promise<Response>): unknown;
  const env: { get(name: string): string | undefined };
}
