-- Money steps of the edge functions; nobody else may call them. Each step is a pair of procedures: "begin" checks the
-- caller's rights and the request and says what to do at the card processor, the function does it, "record" writes the
-- outcome in one transaction. p_request is the body as the register sent it, p_key the idempotency key or null
-- (checkout needs one). A refusal is an exception whose message a cashier understands; its code is 42501 for missing
-- rights and 22023 or P0001 for everything else.
--
-- Every "begin" answers one of
--   {"answer": {...}}   The key was settled before: hand this on and call nothing else.
--   {"intents": [{"intent_id", "stripe_account_id", "livemode", "action", "amount", "refunded"}, ...]}
--     action "verify"   Read the intent and report it.
--            "capture"  Take `amount` cents of the hold, tip included.
--            "release"  Give back all that is left: cancel a hold, refund a payment that succeeded. Done before is fine.
--            "refund"   Refund `amount` cents; `refunded` were returned before, so both make a key for the processor.
--     The list is empty when no card is involved: call "record" with an empty list all the same.
--
-- "record" takes one entry for each intent, as the processor reports it afterwards:
--   {"intent_id", "status", "amount", "refunded"}
--     status            "requires_capture", "succeeded" or "canceled"
--     amount            cents held or taken, tip included
--     refunded          cents returned so far, all refunds together (0 when missing)
--     and where known   "card_country", "fee_cents" (the processor's fee), "platform_fee_cents", "foreign_fee_cents",
--                       "data" (a record kept with the charge, such as {"brand", "last4"})
--   Leave an intent out when the processor refused; record the others, then answer with the refusal.
-- Its answer is the function's answer.

-- The connected account that takes a location's card payments, for creating intents:
-- {"test_mode", "merchant_id", "stripe_account_id"}, the last two null when nothing is set up. Checks the membership.
create function public.pos_payment_account(
  p_user_id uuid, p_business_id bigint, p_location_id bigint default null, p_test_mode boolean default null
) returns jsonb language plpgsql as $$ begin raise exception 'Card payments are not available.'; end $$;

create function public.pos_begin_checkout(p_user_id uuid, p_request jsonb, p_key text)
returns jsonb language plpgsql as $$ begin raise exception 'Payments are not available.'; end $$;
create function public.pos_record_checkout(p_user_id uuid, p_request jsonb, p_key text, p_card_payments jsonb)
returns jsonb language plpgsql as $$ begin raise exception 'Payments are not available.'; end $$;

create function public.pos_begin_capture(p_user_id uuid, p_request jsonb, p_key text)
returns jsonb language plpgsql as $$ begin raise exception 'Payments are not available.'; end $$;
create function public.pos_record_capture(p_user_id uuid, p_request jsonb, p_key text, p_results jsonb)
returns jsonb language plpgsql as $$ begin raise exception 'Payments are not available.'; end $$;

create function public.pos_begin_cancel(p_user_id uuid, p_request jsonb, p_key text)
returns jsonb language plpgsql as $$ begin raise exception 'Payments are not available.'; end $$;
create function public.pos_record_cancel(p_user_id uuid, p_request jsonb, p_key text, p_results jsonb)
returns jsonb language plpgsql as $$ begin raise exception 'Payments are not available.'; end $$;

create function public.pos_begin_refund(p_user_id uuid, p_request jsonb, p_key text)
returns jsonb language plpgsql as $$ begin raise exception 'Payments are not available.'; end $$;
create function public.pos_record_refund(p_user_id uuid, p_request jsonb, p_key text, p_results jsonb)
returns jsonb language plpgsql as $$ begin raise exception 'Payments are not available.'; end $$;

revoke execute on function
  public.pos_payment_account(uuid, bigint, bigint, boolean),
  public.pos_begin_checkout(uuid, jsonb, text), public.pos_record_checkout(uuid, jsonb, text, jsonb),
  public.pos_begin_capture(uuid, jsonb, text), public.pos_record_capture(uuid, jsonb, text, jsonb),
  public.pos_begin_cancel(uuid, jsonb, text), public.pos_record_cancel(uuid, jsonb, text, jsonb),
  public.pos_begin_refund(uuid, jsonb, text), public.pos_record_refund(uuid, jsonb, text, jsonb)
from public, anon, authenticated;
grant execute on function
  public.pos_payment_account(uuid, bigint, bigint, boolean),
  public.pos_begin_checkout(uuid, jsonb, text), public.pos_record_checkout(uuid, jsonb, text, jsonb),
  public.pos_begin_capture(uuid, jsonb, text), public.pos_record_capture(uuid, jsonb, text, jsonb),
  public.pos_begin_cancel(uuid, jsonb, text), public.pos_record_cancel(uuid, jsonb, text, jsonb),
  public.pos_begin_refund(uuid, jsonb, text), public.pos_record_refund(uuid, jsonb, text, jsonb)
to service_role;
