-- A demonstration restaurant: two businesses, three locations in two time zones, and a lively day. Dates follow today.

-- People ---------------------------------------------------------------------------------------------------------------
-- All sign in with their address; the code goes to the inbox of the local backend.

create temp table people (id uuid, role text, name text, business_id bigint, location_id bigint, office boolean);
insert into people values
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a01', 'super', 'Robin Hale', null, null, true),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a02', 'owner', 'Maya Lindqvist', 1, null, true),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a03', 'admin', 'Jonah Pruitt', 1, null, true),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a04', 'manager', 'Elif Aydin', 1, 1, false),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a05', 'cashier', 'Theo Marsh', 1, 1, false),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a06', 'staff', 'Nora Bell', 1, 2, false),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a07', 'kitchen', 'Sam Okoye', 1, 1, false),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a08', 'chef', 'Luca Moretti', 1, 1, false),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a09', 'cook', 'Priya Nair', 1, 2, false),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a10', 'driver', 'Diego Santos', 1, 1, false),
  ('3f0d6a52-7c1e-4b8f-9a34-5d2e8c7b1a11', 'taqueria', 'Carmen Vega', 2, 3, false);

insert into auth.users (
  instance_id, id, aud, role, email, encrypted_password, email_confirmed_at, confirmation_token, recovery_token,
  email_change_token_new, email_change, raw_app_meta_data, raw_user_meta_data, created_at, updated_at
)
select
  '00000000-0000-0000-0000-000000000000', id, 'authenticated', 'authenticated', role || '@demo.test', '', now(), '', '',
  '', '', '{"provider": "email", "providers": ["email"]}', jsonb_build_object('name', name), now(), now()
from people;
insert into auth.identities (provider_id, user_id, identity_data, provider, last_sign_in_at, created_at, updated_at)
select id::text, id, jsonb_build_object('sub', id, 'email', role || '@demo.test'), 'email', now(), now(), now()
from people;

-- Businesses -----------------------------------------------------------------------------------------------------------
-- The first pays the card fees itself; the second passes them on to its customers.

insert into public.businesses (
  id, name, stripe_test_mode, processing_fee_payer, service_fee_payer, pos_customer_service_fee_cents,
  pos_processing_fee_percent, pos_processing_fee_fixed_cents, keyed_in_processing_fee_percent,
  keyed_in_processing_fee_fixed_cents, processing_fee_percent, processing_fee_fixed_cents,
  online_customer_service_fee_cents, restaurant_order_fee_cents, foreign_card_surcharge_percent, foreign_card_fee_payer
) values
  (1, 'Juniper & Salt', true, 'merchant', 'merchant', 0, 2.7, 5, 3.4, 30, 2.9, 30, 99, 0, 1.5, 'merchant'),
  (2, 'Casa Verano', true, 'customer', 'customer', 50, 2.7, 5, 3.4, 30, 2.9, 30, 99, 0, 1.5, 'customer');

insert into public.merchants (
  id, business_id, name, status, charges_enabled, payouts_enabled, account_type, stripe_account_id, related_accounts,
  descriptor, incremental_authorization
) values
  (1, 1, 'Juniper & Salt', 'active', true, true, 'standard', 'acct_1NjpL1veRiver01',
    '{"live_account_id": "acct_1NjpL1veRiver01", "test_account_id": "acct_1NjpT3stRiver01"}', 'JUNIPER SALT', true),
  (2, 2, 'Casa Verano', 'active', true, true, 'standard', 'acct_1NcvL1veDenver1',
    '{"live_account_id": "acct_1NcvL1veDenver1", "test_account_id": "acct_1NcvT3stDenver1"}', 'CASA VERANO', true);

insert into public.websites (id, business_id, domain, stripe_test_mode) values
  (1, 1, 'juniper.demo.test', true), (2, 2, 'verano.demo.test', true);

insert into public.admins (user_id, business_id, role, name, email)
select id, business_id, case role when 'super' then 'super_admin' else role end, name, role || '@demo.test'
from people where office;
-- The owner runs both businesses.
insert into public.admins (user_id, business_id, role, name, email)
select id, 2, role, name, role || '@demo.test' from people where role = 'owner';

-- Menu ---------------------------------------------------------------------------------------------------------------

insert into public.menus (id, business_id, name) values (1, 1, 'All day menu'), (2, 2, 'Taqueria');

insert into public.categories (id, business_id, name, icon, sort_order) values
  (1, 1, 'Starters', 'restaurant-outline', 1),
  (2, 1, 'Soups & Salads', 'leaf-outline', 2),
  (3, 1, 'Burgers', 'fast-food-outline', 3),
  (4, 1, 'Sandwiches & Wraps', 'layers-outline', 4),
  (5, 1, 'Pizza', 'pizza-outline', 5),
  (6, 1, 'Pasta', 'nutrition-outline', 6),
  (7, 1, 'From the Grill', 'flame-outline', 7),
  (8, 1, 'Bowls', 'ellipse-outline', 8),
  (9, 1, 'Sides', 'grid-outline', 9),
  (10, 1, 'Kids', 'happy-outline', 10),
  (11, 1, 'Desserts', 'ice-cream-outline', 11),
  (12, 1, 'Hot Drinks', 'cafe-outline', 12),
  (13, 1, 'Cold Drinks', 'wine-outline', 13),
  (14, 1, 'Beer & Wine', 'beer-outline', 14),
  (15, 1, 'Brunch', 'sunny-outline', 15),
  (16, 2, 'Tacos', 'fast-food-outline', 16),
  (17, 2, 'Burritos & Bowls', 'layers-outline', 17),
  (18, 2, 'Antojitos', 'restaurant-outline', 18),
  (19, 2, 'Postres & Bebidas', 'cafe-outline', 19);

insert into public.items (id, business_id, name, description, type, price, diet, imgs, variation_label) values
  (1, 1, 'Garlic Bread', 'Toasted sourdough, roasted garlic butter, parsley', 'single', 650, '{vegetarian}', '["/demo/menu/garlic-bread.webp"]', null),
  (2, 1, 'Tomato Bruschetta', 'Vine tomatoes, basil, olive oil on grilled bread', 'single', 850, '{vegan,dairy-free}', '["/demo/menu/tomato-bruschetta.webp"]', null),
  (3, 1, 'Mozzarella Sticks', 'Six sticks with warm tomato dip', 'single', 925, '{vegetarian}', '["/demo/menu/mozzarella-sticks.webp"]', null),
  (4, 1, 'Loaded Nachos', 'Melted cheese, beans, corn, jalapeños, salsa', 'single', 1190, '{vegetarian,spicy}', '["/demo/menu/loaded-nachos.webp"]', null),
  (5, 1, 'Crispy Calamari', 'Lightly fried with lemon and aioli', 'single', 1250, '{dairy-free}', '["/demo/menu/crispy-calamari.webp"]', null),
  (6, 1, 'Buffalo Wings', 'Tossed in house hot sauce, celery on the side', 'variable', 1150, '{spicy}', '["/demo/menu/buffalo-wings.webp"]', 'Portion'),
  (7, 1, 'Spinach Artichoke Dip', 'Baked in the oven, with warm pita', 'single', 1090, '{vegetarian}', '["/demo/menu/spinach-artichoke-dip.webp"]', null),
  (8, 1, 'Shrimp Cocktail', 'Chilled shrimp, horseradish cocktail sauce', 'single', 1390, '{gluten-free,dairy-free}', '["/demo/menu/shrimp-cocktail.webp"]', null),
  (9, 1, 'Arancini', 'Crisp risotto balls filled with mozzarella', 'single', 995, '{vegetarian}', '["/demo/menu/arancini.webp"]', null),
  (10, 1, 'Charred Edamame', 'Sea salt and lime', 'single', 690, '{vegan,gluten-free,dairy-free}', '["/demo/menu/charred-edamame.webp"]', null),
  (11, 1, 'Tomato Basil Soup', 'Slow roasted tomatoes, a swirl of cream', 'single', 750, '{vegetarian,gluten-free}', '["/demo/menu/tomato-basil-soup.webp"]', null),
  (12, 1, 'Chicken Noodle Soup', 'Pulled chicken, carrots, egg noodles', 'single', 795, '{dairy-free}', '["/demo/menu/chicken-noodle-soup.webp"]', null),
  (13, 1, 'Clam Chowder', 'New England style with smoked bacon', 'single', 895, '{}', '["/demo/menu/clam-chowder.webp"]', null),
  (14, 1, 'Red Lentil Soup', 'Cumin, lemon and chili oil', 'single', 725, '{vegan,gluten-free,dairy-free,halal}', '["/demo/menu/red-lentil-soup.webp"]', null),
  (15, 1, 'Caesar Salad', 'Romaine, parmesan, sourdough croutons', 'single', 1190, '{vegetarian}', '["/demo/menu/caesar-salad.webp"]', null),
  (16, 1, 'Greek Salad', 'Feta, olives, cucumber, red onion', 'single', 1150, '{vegetarian,gluten-free}', '["/demo/menu/greek-salad.webp"]', null),
  (17, 1, 'Cobb Salad', 'Chicken, bacon, egg, avocado, blue cheese', 'single', 1450, '{gluten-free}', '["/demo/menu/cobb-salad.webp"]', null),
  (18, 1, 'Roasted Beet Salad', 'Goat cheese, walnuts, orange', 'single', 1250, '{vegetarian,gluten-free}', '["/demo/menu/roasted-beet-salad.webp"]', null),
  (19, 1, 'Harvest Salad', 'Quinoa, sweet corn, avocado, pumpkin seeds', 'single', 1290, '{vegan,gluten-free,dairy-free}', '["/demo/menu/harvest-salad.webp"]', null),
  (20, 1, 'Side Salad', 'Mixed leaves, tomato, cucumber', 'single', 550, '{vegan,gluten-free,dairy-free}', '["/demo/menu/side-salad.webp"]', null),
  (21, 1, 'Classic Cheeseburger', 'Beef, cheddar, lettuce, tomato, house sauce', 'single', 1390, '{}', '["/demo/menu/classic-cheeseburger.webp"]', null),
  (22, 1, 'Bacon Smokehouse', 'Smoked bacon, crisp onions, barbecue glaze', 'single', 1590, '{}', '["/demo/menu/bacon-smokehouse.webp"]', null),
  (23, 1, 'Double Stack', 'Two patties, two slices of cheese, pickles', 'single', 1750, '{}', '["/demo/menu/double-stack.webp"]', null),
  (24, 1, 'Mushroom Swiss', 'Butter mushrooms, melted Swiss', 'single', 1520, '{}', '["/demo/menu/mushroom-swiss.webp"]', null),
  (25, 1, 'Fire Burger', 'Pepper jack, jalapeños, chipotle mayo', 'single', 1550, '{spicy}', '["/demo/menu/fire-burger.webp"]', null),
  (26, 1, 'Sunrise Burger', 'Fried egg, bacon, cheddar, hash brown', 'single', 1590, '{}', '["/demo/menu/sunrise-burger.webp"]', null),
  (27, 1, 'Crispy Chicken Burger', 'Buttermilk chicken, slaw, pickles', 'single', 1450, '{}', '["/demo/menu/crispy-chicken-burger.webp"]', null),
  (28, 1, 'Garden Burger', 'Chickpea and corn patty, avocado', 'single', 1390, '{vegetarian}', '["/demo/menu/garden-burger.webp"]', null),
  (29, 1, 'Plant Burger', 'Plant based patty, vegan cheese, tomato relish', 'single', 1490, '{vegan,dairy-free}', '["/demo/menu/plant-burger.webp"]', null),
  (30, 1, 'Fish Burger', 'Crisp cod, tartar sauce, lettuce', 'single', 1480, '{}', '["/demo/menu/fish-burger.webp"]', null),
  (31, 1, 'Turkey Club', 'Three slices, turkey, bacon, tomato', 'single', 1350, '{}', '["/demo/menu/turkey-club.webp"]', null),
  (32, 1, 'Grilled Cheese', 'Cheddar and gruyère on sourdough', 'single', 1050, '{vegetarian}', '["/demo/menu/grilled-cheese.webp"]', null),
  (33, 1, 'Pastrami on Rye', 'Warm pastrami, mustard, pickles', 'single', 1490, '{}', '["/demo/menu/pastrami-on-rye.webp"]', null),
  (34, 1, 'Caprese Sandwich', 'Mozzarella, tomato, basil pesto', 'single', 1250, '{vegetarian}', '["/demo/menu/caprese-sandwich.webp"]', null),
  (35, 1, 'Chicken Caesar Wrap', 'Grilled chicken, romaine, parmesan', 'single', 1320, '{}', '["/demo/menu/chicken-caesar-wrap.webp"]', null),
  (36, 1, 'Falafel Wrap', 'Hummus, pickled cabbage, tahini', 'single', 1190, '{vegan,dairy-free,halal}', '["/demo/menu/falafel-wrap.webp"]', null),
  (37, 1, 'Steak Wrap', 'Sirloin, peppers, smoked cheddar', 'single', 1490, '{}', '["/demo/menu/steak-wrap.webp"]', null),
  (38, 1, 'Fish Tacos', 'Three tacos, cabbage, lime crema', 'single', 1390, '{}', '["/demo/menu/fish-tacos.webp"]', null),
  (39, 1, 'Margherita', 'Tomato, fresh mozzarella, basil', 'variable', 1190, '{vegetarian}', '["/demo/menu/margherita.webp"]', 'Size'),
  (40, 1, 'Pepperoni', 'Tomato, mozzarella, pepperoni', 'variable', 1290, '{}', '["/demo/menu/pepperoni.webp"]', 'Size'),
  (41, 1, 'Hawaiian', 'Ham, pineapple, mozzarella', 'variable', 1290, '{}', '["/demo/menu/hawaiian.webp"]', 'Size'),
  (42, 1, 'Garden Veggie', 'Peppers, mushrooms, olives, red onion', 'variable', 1290, '{vegetarian}', '["/demo/menu/garden-veggie.webp"]', 'Size'),
  (43, 1, 'Four Cheese', 'Mozzarella, gorgonzola, fontina, parmesan', 'variable', 1350, '{vegetarian}', '["/demo/menu/four-cheese.webp"]', 'Size'),
  (44, 1, 'Barbecue Chicken', 'Smoky sauce, chicken, red onion', 'variable', 1390, '{}', '["/demo/menu/barbecue-chicken.webp"]', 'Size'),
  (45, 1, 'Diavola', 'Hot salami, chili, honey', 'variable', 1390, '{spicy}', '["/demo/menu/diavola.webp"]', 'Size'),
  (46, 1, 'Prosciutto & Rucola', 'Parma ham and rocket added after baking', 'variable', 1450, '{}', '["/demo/menu/prosciutto-rucola.webp"]', 'Size'),
  (47, 1, 'Shrimp & Pesto', 'Garlic shrimp, basil pesto, tomatoes', 'variable', 1490, '{}', '["/demo/menu/shrimp-pesto.webp"]', 'Size'),
  (48, 1, 'Spaghetti Bolognese', 'Beef and pork ragù, parmesan', 'single', 1490, '{}', '["/demo/menu/spaghetti-bolognese.webp"]', null),
  (49, 1, 'Fettuccine Alfredo', 'Cream, butter and parmesan', 'single', 1420, '{vegetarian}', '["/demo/menu/fettuccine-alfredo.webp"]', null),
  (50, 1, 'Penne Arrabbiata', 'Tomato, garlic, chili', 'single', 1290, '{vegan,spicy,dairy-free}', '["/demo/menu/penne-arrabbiata.webp"]', null),
  (51, 1, 'Carbonara', 'Egg, pecorino, crisp pancetta', 'single', 1490, '{}', '["/demo/menu/carbonara.webp"]', null),
  (52, 1, 'Basil Pesto Linguine', 'Basil, pine nuts, green beans', 'single', 1390, '{vegetarian}', '["/demo/menu/basil-pesto-linguine.webp"]', null),
  (53, 1, 'Seafood Linguine', 'Shrimp, mussels, white wine, tomato', 'single', 1890, '{dairy-free}', '["/demo/menu/seafood-linguine.webp"]', null),
  (54, 1, 'Baked Mac & Cheese', 'Three cheeses, toasted crumbs', 'single', 1290, '{vegetarian}', '["/demo/menu/baked-mac-cheese.webp"]', null),
  (55, 1, 'Mushroom Ravioli', 'Brown butter and sage', 'single', 1590, '{vegetarian}', '["/demo/menu/mushroom-ravioli.webp"]', null),
  (56, 1, 'Sirloin Steak', '10 oz sirloin with garlic butter', 'single', 2690, '{gluten-free}', '["/demo/menu/sirloin-steak.webp"]', null),
  (57, 1, 'Ribeye Steak', '12 oz ribeye, sea salt, rosemary', 'single', 3490, '{gluten-free}', '["/demo/menu/ribeye-steak.webp"]', null),
  (58, 1, 'Half Roast Chicken', 'Lemon, thyme, pan juices', 'single', 1990, '{gluten-free,halal}', '["/demo/menu/half-roast-chicken.webp"]', null),
  (59, 1, 'Baby Back Ribs', 'Slow cooked, barbecue glaze, slaw', 'variable', 2390, '{}', '["/demo/menu/baby-back-ribs.webp"]', 'Portion'),
  (60, 1, 'Grilled Salmon', 'Dill butter, seasonal vegetables', 'single', 2290, '{gluten-free}', '["/demo/menu/grilled-salmon.webp"]', null),
  (61, 1, 'Chicken Schnitzel', 'Crisp crumb, lemon, cranberry', 'single', 1850, '{}', '["/demo/menu/chicken-schnitzel.webp"]', null),
  (62, 1, 'Beef Skewers', 'Two skewers, peppers, herb rice', 'single', 1950, '{halal,dairy-free}', '["/demo/menu/beef-skewers.webp"]', null),
  (63, 1, 'Fish & Chips', 'Beer battered cod, tartar sauce', 'single', 1790, '{dairy-free}', '["/demo/menu/fish-chips.webp"]', null),
  (64, 1, 'Salmon Poke Bowl', 'Sushi rice, salmon, avocado, edamame', 'single', 1650, '{dairy-free}', '["/demo/menu/salmon-poke-bowl.webp"]', null),
  (65, 1, 'Teriyaki Chicken Bowl', 'Chicken, rice, carrots, sesame', 'single', 1450, '{dairy-free}', '["/demo/menu/teriyaki-chicken-bowl.webp"]', null),
  (66, 1, 'Burrito Bowl', 'Beef, beans, corn, pico de gallo', 'single', 1390, '{gluten-free}', '["/demo/menu/burrito-bowl.webp"]', null),
  (67, 1, 'Crispy Tofu Bowl', 'Tofu, greens, peanut sauce', 'single', 1350, '{vegan,dairy-free}', '["/demo/menu/crispy-tofu-bowl.webp"]', null),
  (68, 1, 'Shrimp Rice Bowl', 'Garlic shrimp, lime, herbs', 'single', 1590, '{gluten-free,dairy-free}', '["/demo/menu/shrimp-rice-bowl.webp"]', null),
  (69, 1, 'Keto Power Bowl', 'Chicken, egg, avocado, bacon, greens', 'single', 1550, '{keto,gluten-free}', '["/demo/menu/keto-power-bowl.webp"]', null),
  (70, 1, 'French Fries', 'Twice fried, sea salt', 'variable', 490, '{vegan,dairy-free}', '["/demo/menu/french-fries.webp"]', 'Size'),
  (71, 1, 'Sweet Potato Fries', 'With smoked paprika', 'single', 590, '{vegan,dairy-free}', '["/demo/menu/sweet-potato-fries.webp"]', null),
  (72, 1, 'Truffle Parmesan Fries', 'Truffle oil and parmesan', 'single', 750, '{vegetarian}', '["/demo/menu/truffle-parmesan-fries.webp"]', null),
  (73, 1, 'Onion Rings', 'Crisp batter, ranch dip', 'single', 590, '{vegetarian}', '["/demo/menu/onion-rings.webp"]', null),
  (74, 1, 'Mashed Potatoes', 'Butter and chives', 'single', 490, '{vegetarian,gluten-free}', '["/demo/menu/mashed-potatoes.webp"]', null),
  (75, 1, 'Coleslaw', 'Cabbage, carrot, light dressing', 'single', 390, '{vegetarian,gluten-free}', '["/demo/menu/coleslaw.webp"]', null),
  (76, 1, 'Steamed Rice', 'Jasmine rice', 'single', 350, '{vegan,gluten-free,dairy-free}', '["/demo/menu/steamed-rice.webp"]', null),
  (77, 1, 'Grilled Vegetables', 'Peppers, zucchini, corn', 'single', 650, '{vegan,gluten-free,dairy-free}', '["/demo/menu/grilled-vegetables.webp"]', null),
  (78, 1, 'Mini Burger', 'Small burger with fries', 'single', 790, '{}', '["/demo/menu/mini-burger.webp"]', null),
  (79, 1, 'Chicken Fingers', 'Three pieces with fries', 'single', 790, '{}', '["/demo/menu/chicken-fingers.webp"]', null),
  (80, 1, 'Kids Pasta', 'Butter or tomato sauce', 'single', 690, '{vegetarian}', '["/demo/menu/kids-pasta.webp"]', null),
  (81, 1, 'Mini Margherita', 'A small pizza for small hands', 'single', 750, '{vegetarian}', '["/demo/menu/mini-margherita.webp"]', null),
  (82, 1, 'New York Cheesecake', 'Berry compote', 'single', 790, '{vegetarian}', '["/demo/menu/new-york-cheesecake.webp"]', null),
  (83, 1, 'Chocolate Cake', 'Dark chocolate, cream', 'single', 790, '{vegetarian}', '["/demo/menu/chocolate-cake.webp"]', null),
  (84, 1, 'Carrot Cake', 'Walnuts and cream cheese', 'single', 750, '{vegetarian}', '["/demo/menu/carrot-cake.webp"]', null),
  (85, 1, 'Tiramisu', 'Espresso, mascarpone, cocoa', 'single', 820, '{vegetarian}', '["/demo/menu/tiramisu.webp"]', null),
  (86, 1, 'Pancake Stack', 'Maple syrup and blueberries', 'single', 890, '{vegetarian}', '["/demo/menu/pancake-stack.webp"]', null),
  (87, 1, 'Ice Cream Sundae', 'Three scoops, chocolate sauce', 'single', 690, '{vegetarian,gluten-free}', '["/demo/menu/ice-cream-sundae.webp"]', null),
  (88, 1, 'Mango Sorbet', 'Three scoops, mint', 'single', 590, '{vegan,gluten-free,dairy-free}', '["/demo/menu/mango-sorbet.webp"]', null),
  (89, 1, 'Warm Cookies', 'Three cookies from the oven', 'single', 490, '{vegetarian}', '["/demo/menu/warm-cookies.webp"]', null),
  (90, 1, 'Espresso', 'Single or double', 'variable', 290, '{vegan,dairy-free,gluten-free}', '["/demo/menu/espresso.webp"]', 'Size'),
  (91, 1, 'Drip Coffee', 'Freshly brewed', 'variable', 320, '{vegan,dairy-free,gluten-free}', '["/demo/menu/drip-coffee.webp"]', 'Size'),
  (92, 1, 'Cappuccino', 'Double shot, silky foam', 'variable', 450, '{vegetarian,gluten-free}', '["/demo/menu/cappuccino.webp"]', 'Size'),
  (93, 1, 'Latte', 'Double shot, steamed milk', 'variable', 470, '{vegetarian,gluten-free}', '["/demo/menu/latte.webp"]', 'Size'),
  (94, 1, 'Mocha', 'Espresso and dark chocolate', 'single', 520, '{vegetarian,gluten-free}', '["/demo/menu/mocha.webp"]', null),
  (95, 1, 'Hot Chocolate', 'With whipped cream', 'single', 480, '{vegetarian,gluten-free}', '["/demo/menu/hot-chocolate.webp"]', null),
  (96, 1, 'Green Tea', 'Loose leaf sencha', 'single', 350, '{vegan,dairy-free,gluten-free}', '["/demo/menu/green-tea.webp"]', null),
  (97, 1, 'Chai Latte', 'Black tea, ginger, cardamom', 'single', 490, '{vegetarian,gluten-free}', '["/demo/menu/chai-latte.webp"]', null),
  (98, 1, 'House Lemonade', 'Lemon, mint, cane sugar', 'variable', 450, '{vegan,dairy-free,gluten-free}', '["/demo/menu/house-lemonade.webp"]', 'Size'),
  (99, 1, 'Iced Tea', 'Black tea with lemon', 'single', 390, '{vegan,dairy-free,gluten-free}', '["/demo/menu/iced-tea.webp"]', null),
  (100, 1, 'Strawberry Cooler', 'Strawberry, lime, soda', 'single', 520, '{vegan,dairy-free,gluten-free}', '["/demo/menu/strawberry-cooler.webp"]', null),
  (101, 1, 'Orange Juice', 'Pressed to order', 'single', 490, '{vegan,dairy-free,gluten-free}', '["/demo/menu/orange-juice.webp"]', null),
  (102, 1, 'Cola', 'Free refills', 'single', 350, '{vegan,dairy-free,gluten-free}', '["/demo/menu/cola.webp"]', null),
  (103, 1, 'Ginger Ale', 'Free refills', 'single', 350, '{vegan,dairy-free,gluten-free}', '["/demo/menu/ginger-ale.webp"]', null),
  (104, 1, 'Iced Latte', 'Double shot over ice', 'single', 520, '{vegetarian,gluten-free}', '["/demo/menu/iced-latte.webp"]', null),
  (105, 1, 'Vanilla Milkshake', 'Thick and cold', 'single', 690, '{vegetarian,gluten-free}', '["/demo/menu/vanilla-milkshake.webp"]', null),
  (106, 1, 'Chocolate Milkshake', 'With chocolate shavings', 'single', 690, '{vegetarian,gluten-free}', '["/demo/menu/chocolate-milkshake.webp"]', null),
  (107, 1, 'Sparkling Water', '500 ml bottle', 'single', 390, '{vegan,dairy-free,gluten-free}', '["/demo/menu/sparkling-water.webp"]', null),
  (108, 1, 'Still Water', '500 ml bottle', 'single', 320, '{vegan,dairy-free,gluten-free}', '["/demo/menu/still-water.webp"]', null),
  (109, 1, 'House Lager', 'Light and crisp', 'variable', 650, '{vegan,dairy-free}', '["/demo/menu/house-lager.webp"]', 'Size'),
  (110, 1, 'Amber Ale', 'Malty, brewed nearby', 'variable', 690, '{vegan,dairy-free}', '["/demo/menu/amber-ale.webp"]', 'Size'),
  (111, 1, 'Dry Stout', 'Roasted barley, creamy head', 'single', 720, '{vegan,dairy-free}', '["/demo/menu/dry-stout.webp"]', null),
  (112, 1, 'Alcohol Free Lager', '0.0 %', 'single', 550, '{vegan,dairy-free}', '["/demo/menu/alcohol-free-lager.webp"]', null),
  (113, 1, 'Pinot Noir', 'Cherry and soft tannins', 'variable', 1100, '{vegan,gluten-free,dairy-free}', '["/demo/menu/pinot-noir.webp"]', 'Size'),
  (114, 1, 'Chardonnay', 'Stone fruit, light oak', 'variable', 1050, '{vegan,gluten-free,dairy-free}', '["/demo/menu/chardonnay.webp"]', 'Size'),
  (115, 1, 'Rosé', 'Dry and fresh', 'variable', 990, '{vegan,gluten-free,dairy-free}', '["/demo/menu/rose.webp"]', 'Size'),
  (116, 1, 'Avocado Toast', 'Poached egg, chili flakes', 'single', 1190, '{vegetarian}', '["/demo/menu/avocado-toast.webp"]', null),
  (117, 1, 'Blueberry Pancakes', 'Lemon ricotta, maple syrup', 'single', 1150, '{vegetarian}', '["/demo/menu/blueberry-pancakes.webp"]', null),
  (118, 1, 'Strawberry Pancakes', 'Vanilla cream', 'single', 1190, '{vegetarian}', '["/demo/menu/strawberry-pancakes.webp"]', null),
  (119, 1, 'Shakshuka', 'Eggs baked in pepper tomato sauce', 'single', 1250, '{vegetarian,gluten-free,halal,spicy}', '["/demo/menu/shakshuka.webp"]', null),
  (120, 1, 'Fruit & Yogurt Bowl', 'Honey, berries, granola', 'single', 890, '{vegetarian,gluten-free}', '["/demo/menu/fruit-yogurt-bowl.webp"]', null),
  (121, 1, 'Breakfast Burrito', 'Egg, bacon, potato, salsa', 'single', 1190, '{}', '["/demo/menu/breakfast-burrito.webp"]', null),
  (122, 2, 'Carne Asada Taco', 'Grilled steak, onion, cilantro', 'single', 475, '{halal}', '["/demo/menu/carne-asada-taco.webp"]', null),
  (123, 2, 'Al Pastor Taco', 'Marinated pork, pineapple', 'single', 450, '{dairy-free}', '["/demo/menu/al-pastor-taco.webp"]', null),
  (124, 2, 'Pollo Taco', 'Citrus chicken, cabbage', 'single', 435, '{halal}', '["/demo/menu/pollo-taco.webp"]', null),
  (125, 2, 'Baja Fish Taco', 'Crisp cod, lime crema', 'single', 495, '{}', '["/demo/menu/baja-fish-taco.webp"]', null),
  (126, 2, 'Hongos Taco', 'Roasted mushrooms, salsa verde', 'single', 425, '{vegan,gluten-free,dairy-free}', '["/demo/menu/hongos-taco.webp"]', null),
  (127, 2, 'Steak Burrito', 'Rice, beans, steak, pico de gallo', 'single', 1290, '{}', '["/demo/menu/steak-burrito.webp"]', null),
  (128, 2, 'Chicken Burrito', 'Rice, beans, chicken, corn', 'single', 1190, '{halal}', '["/demo/menu/chicken-burrito.webp"]', null),
  (129, 2, 'Veggie Burrito', 'Peppers, beans, guacamole', 'single', 1090, '{vegan,dairy-free}', '["/demo/menu/veggie-burrito.webp"]', null),
  (130, 2, 'Carnitas Bowl', 'Slow cooked pork, rice, beans', 'single', 1350, '{gluten-free}', '["/demo/menu/carnitas-bowl.webp"]', null),
  (131, 2, 'Chips & Guacamole', 'Made every hour', 'single', 890, '{vegan,gluten-free,dairy-free}', '["/demo/menu/chips-guacamole.webp"]', null),
  (132, 2, 'Street Corn', 'Cotija, chili, lime', 'single', 550, '{vegetarian,gluten-free}', '["/demo/menu/street-corn.webp"]', null),
  (133, 2, 'Tortilla Soup', 'Chicken, avocado, crisp tortilla', 'single', 750, '{gluten-free,spicy}', '["/demo/menu/tortilla-soup.webp"]', null),
  (134, 2, 'Quesadilla', 'Three cheeses, flour tortilla', 'single', 990, '{vegetarian}', '["/demo/menu/quesadilla.webp"]', null),
  (135, 2, 'Churros', 'Cinnamon sugar, chocolate dip', 'single', 650, '{vegetarian}', '["/demo/menu/churros.webp"]', null),
  (136, 2, 'Tres Leches', 'Soaked sponge, fresh cream', 'single', 690, '{vegetarian}', '["/demo/menu/tres-leches.webp"]', null),
  (137, 2, 'Horchata', 'Rice, cinnamon, vanilla', 'single', 390, '{vegan,dairy-free}', '["/demo/menu/horchata.webp"]', null),
  (138, 2, 'Jamaica', 'Hibiscus iced tea', 'single', 390, '{vegan,dairy-free,gluten-free}', '["/demo/menu/jamaica.webp"]', null),
  (139, 2, 'Mexican Lager', 'With a wedge of lime', 'single', 590, '{vegan,dairy-free}', '["/demo/menu/mexican-lager.webp"]', null);

insert into public.items (id, business_id, parent, name, type, price, variation_sort_order) values
  (1001, 1, 6, '6 pieces', 'variation', 1150, 1),
  (1002, 1, 6, '12 pieces', 'variation', 1990, 2),
  (1003, 1, 6, '24 pieces', 'variation', 3690, 3),
  (1004, 1, 39, 'Personal 10"', 'variation', 1190, 1),
  (1005, 1, 39, 'Medium 12"', 'variation', 1590, 2),
  (1006, 1, 39, 'Large 16"', 'variation', 2190, 3),
  (1007, 1, 40, 'Personal 10"', 'variation', 1290, 1),
  (1008, 1, 40, 'Medium 12"', 'variation', 1690, 2),
  (1009, 1, 40, 'Large 16"', 'variation', 2390, 3),
  (1010, 1, 41, 'Personal 10"', 'variation', 1290, 1),
  (1011, 1, 41, 'Medium 12"', 'variation', 1690, 2),
  (1012, 1, 41, 'Large 16"', 'variation', 2390, 3),
  (1013, 1, 42, 'Personal 10"', 'variation', 1290, 1),
  (1014, 1, 42, 'Medium 12"', 'variation', 1690, 2),
  (1015, 1, 42, 'Large 16"', 'variation', 2390, 3),
  (1016, 1, 43, 'Personal 10"', 'variation', 1350, 1),
  (1017, 1, 43, 'Medium 12"', 'variation', 1790, 2),
  (1018, 1, 43, 'Large 16"', 'variation', 2490, 3),
  (1019, 1, 44, 'Personal 10"', 'variation', 1390, 1),
  (1020, 1, 44, 'Medium 12"', 'variation', 1850, 2),
  (1021, 1, 44, 'Large 16"', 'variation', 2590, 3),
  (1022, 1, 45, 'Personal 10"', 'variation', 1390, 1),
  (1023, 1, 45, 'Medium 12"', 'variation', 1850, 2),
  (1024, 1, 45, 'Large 16"', 'variation', 2590, 3),
  (1025, 1, 46, 'Personal 10"', 'variation', 1450, 1),
  (1026, 1, 46, 'Medium 12"', 'variation', 1950, 2),
  (1027, 1, 46, 'Large 16"', 'variation', 2690, 3),
  (1028, 1, 47, 'Personal 10"', 'variation', 1490, 1),
  (1029, 1, 47, 'Medium 12"', 'variation', 1990, 2),
  (1030, 1, 47, 'Large 16"', 'variation', 2790, 3),
  (1031, 1, 59, 'Half rack', 'variation', 2390, 1),
  (1032, 1, 59, 'Full rack', 'variation', 3190, 2),
  (1033, 1, 70, 'Regular', 'variation', 490, 1),
  (1034, 1, 70, 'Large', 'variation', 690, 2),
  (1035, 1, 90, 'Single', 'variation', 290, 1),
  (1036, 1, 90, 'Double', 'variation', 390, 2),
  (1037, 1, 91, 'Small', 'variation', 320, 1),
  (1038, 1, 91, 'Large', 'variation', 420, 2),
  (1039, 1, 92, 'Small', 'variation', 450, 1),
  (1040, 1, 92, 'Large', 'variation', 550, 2),
  (1041, 1, 93, 'Small', 'variation', 470, 1),
  (1042, 1, 93, 'Large', 'variation', 570, 2),
  (1043, 1, 98, 'Glass', 'variation', 450, 1),
  (1044, 1, 98, 'Pitcher', 'variation', 1290, 2),
  (1045, 1, 109, 'Half pint', 'variation', 450, 1),
  (1046, 1, 109, 'Pint', 'variation', 650, 2),
  (1047, 1, 110, 'Half pint', 'variation', 480, 1),
  (1048, 1, 110, 'Pint', 'variation', 690, 2),
  (1049, 1, 113, 'Glass', 'variation', 1100, 1),
  (1050, 1, 113, 'Bottle', 'variation', 4200, 2),
  (1051, 1, 114, 'Glass', 'variation', 1050, 1),
  (1052, 1, 114, 'Bottle', 'variation', 3900, 2),
  (1053, 1, 115, 'Glass', 'variation', 990, 1),
  (1054, 1, 115, 'Bottle', 'variation', 3700, 2);
-- The kitchen reads a variation by its own name.
update public.items v set variation_label = v.name, name = p.name || ' - ' || v.name
  from public.items p where p.id = v.parent;

insert into public.menu_items (menu_id, item_id, sort_order)
  select m.id, i.id, i.id from public.items i join public.menus m using (business_id) where i.parent is null;

insert into public.item_categories (item_id, category_id) values
  (1, 1), (2, 1), (3, 1), (4, 1), (5, 1), (6, 1), (7, 1), (8, 1),
  (9, 1), (10, 1), (11, 2), (12, 2), (13, 2), (14, 2), (15, 2), (16, 2),
  (17, 2), (18, 2), (19, 2), (20, 2), (21, 3), (22, 3), (23, 3), (24, 3),
  (25, 3), (26, 3), (27, 3), (28, 3), (29, 3), (30, 3), (31, 4), (32, 4),
  (33, 4), (34, 4), (35, 4), (36, 4), (37, 4), (38, 4), (39, 5), (40, 5),
  (41, 5), (42, 5), (43, 5), (44, 5), (45, 5), (46, 5), (47, 5), (48, 6),
  (49, 6), (50, 6), (51, 6), (52, 6), (53, 6), (54, 6), (55, 6), (56, 7),
  (57, 7), (58, 7), (59, 7), (60, 7), (61, 7), (62, 7), (63, 7), (64, 8),
  (65, 8), (66, 8), (67, 8), (68, 8), (69, 8), (70, 9), (71, 9), (72, 9),
  (73, 9), (74, 9), (75, 9), (76, 9), (77, 9), (78, 10), (79, 10), (80, 10),
  (81, 10), (82, 11), (83, 11), (84, 11), (85, 11), (86, 11), (87, 11), (88, 11),
  (89, 11), (90, 12), (91, 12), (92, 12), (93, 12), (94, 12), (95, 12), (96, 12),
  (97, 12), (98, 13), (99, 13), (100, 13), (101, 13), (102, 13), (103, 13), (104, 13),
  (105, 13), (106, 13), (107, 13), (108, 13), (109, 14), (110, 14), (111, 14), (112, 14),
  (113, 14), (114, 14), (115, 14), (116, 15), (117, 15), (118, 15), (119, 15), (120, 15),
  (121, 15), (122, 16), (123, 16), (124, 16), (125, 16), (126, 16), (127, 17), (128, 17),
  (129, 17), (130, 17), (131, 18), (132, 18), (133, 18), (134, 18), (135, 19), (136, 19),
  (137, 19), (138, 19), (139, 19);

insert into public.modifiers (id, business_id, name, type, required, min, "limit", items) values
  (1, 1, 'Temperature', 'single', true, 1, 1, '[{"name":"Rare","price":0},{"name":"Medium rare","price":0},{"name":"Medium","price":0},{"name":"Medium well","price":0},{"name":"Well done","price":0}]'),
  (2, 1, 'Choose a side', 'single', true, 1, 1, '[{"name":"French fries","price":0},{"name":"Side salad","price":0},{"name":"Coleslaw","price":0},{"name":"Mashed potatoes","price":0},{"name":"Sweet potato fries","price":150},{"name":"Truffle fries","price":300}]'),
  (3, 1, 'Make it yours', 'multiple', false, null, 5, '[{"name":"Extra cheese","price":125},{"name":"Bacon","price":225},{"name":"Fried egg","price":175},{"name":"Avocado","price":225},{"name":"Jalapeños","price":75},{"name":"Extra patty","price":450},{"name":"No onion","price":0},{"name":"Gluten free bun","price":150}]'),
  (4, 1, 'Extra toppings', 'multiple', false, null, 5, '[{"name":"Mozzarella","price":200},{"name":"Pepperoni","price":250},{"name":"Mushrooms","price":175},{"name":"Olives","price":150},{"name":"Peppers","price":150},{"name":"Red onion","price":100},{"name":"Ham","price":250},{"name":"Rocket","price":150},{"name":"Fresh basil","price":75}]'),
  (5, 1, 'Crust', 'single', true, 1, 1, '[{"name":"Classic","price":0},{"name":"Thin","price":0},{"name":"Gluten free","price":250}]'),
  (6, 1, 'Dips', 'multiple', false, null, 3, '[{"name":"Ketchup","price":0},{"name":"Ranch","price":75},{"name":"Garlic aioli","price":75},{"name":"Blue cheese","price":100},{"name":"Sweet chili","price":75}]'),
  (7, 1, 'Dressing', 'single', true, 1, 1, '[{"name":"House vinaigrette","price":0},{"name":"Ranch","price":0},{"name":"Balsamic","price":0},{"name":"On the side","price":0},{"name":"No dressing","price":0}]'),
  (8, 1, 'Add protein', 'single', false, null, 1, '[{"name":"Grilled chicken","price":450},{"name":"Shrimp","price":600},{"name":"Salmon","price":750},{"name":"Tofu","price":350}]'),
  (9, 1, 'Extras', 'multiple', false, null, 4, '[{"name":"Parmesan","price":100},{"name":"Garlic bread","price":250},{"name":"Meatballs","price":450},{"name":"Gluten free pasta","price":200}]'),
  (10, 1, 'Sauce', 'single', true, 1, 1, '[{"name":"Garlic butter","price":0},{"name":"Peppercorn","price":0},{"name":"Chimichurri","price":0},{"name":"Blue cheese","price":150}]'),
  (11, 1, 'Add to your bowl', 'multiple', false, null, 4, '[{"name":"Extra protein","price":450},{"name":"Avocado","price":225},{"name":"Edamame","price":150},{"name":"Chili crunch","price":75},{"name":"Brown rice","price":0}]'),
  (12, 1, 'Sauce', 'single', true, 1, 1, '[{"name":"Butter","price":0},{"name":"Tomato","price":0}]'),
  (13, 1, 'Choose your scoops', 'multiple', true, 1, 3, '[{"name":"Vanilla","price":0},{"name":"Chocolate","price":0},{"name":"Strawberry","price":0},{"name":"Pistachio","price":50}]'),
  (14, 1, 'Milk', 'single', true, 1, 1, '[{"name":"Whole","price":0},{"name":"Skim","price":0},{"name":"Oat","price":75},{"name":"Almond","price":75}]'),
  (15, 1, 'Extras', 'multiple', false, null, 3, '[{"name":"Extra shot","price":100},{"name":"Vanilla syrup","price":60},{"name":"Caramel syrup","price":60},{"name":"Decaf","price":0}]'),
  (16, 1, 'Ice', 'single', false, null, 1, '[{"name":"Regular ice","price":0},{"name":"Light ice","price":0},{"name":"No ice","price":0}]'),
  (17, 1, 'Top it off', 'multiple', false, null, 2, '[{"name":"Whipped cream","price":75},{"name":"Malt","price":75},{"name":"Cherry","price":25}]'),
  (18, 2, 'Salsa', 'single', true, 1, 1, '[{"name":"Roja","price":0},{"name":"Verde","price":0},{"name":"Habanero","price":0},{"name":"Pico de gallo","price":0}]'),
  (19, 2, 'Extras', 'multiple', false, null, 4, '[{"name":"Guacamole","price":195},{"name":"Cheese","price":95},{"name":"Sour cream","price":95},{"name":"Pickled onions","price":50},{"name":"Double meat","price":350}]');

insert into public.item_modifiers (item_id, modifier_id, sort_order) values
  (3, 6, 1), (4, 6, 1), (5, 6, 1), (1001, 6, 1), (1002, 6, 1), (1003, 6, 1), (9, 6, 1), (15, 8, 1),
  (16, 7, 1), (16, 8, 2), (17, 7, 1), (18, 7, 1), (18, 8, 2), (19, 7, 1), (19, 8, 2), (20, 7, 1),
  (21, 1, 1), (21, 2, 2), (21, 3, 3), (22, 1, 1), (22, 2, 2), (22, 3, 3), (23, 1, 1), (23, 2, 2),
  (23, 3, 3), (24, 1, 1), (24, 2, 2), (24, 3, 3), (25, 1, 1), (25, 2, 2), (25, 3, 3), (26, 1, 1),
  (26, 2, 2), (26, 3, 3), (27, 2, 1), (27, 3, 2), (28, 2, 1), (28, 3, 2), (29, 2, 1), (29, 3, 2),
  (30, 2, 1), (30, 3, 2), (31, 2, 1), (32, 2, 1), (33, 2, 1), (34, 2, 1), (35, 2, 1), (36, 2, 1),
  (37, 2, 1), (38, 6, 1), (1004, 4, 1), (1004, 5, 2), (1005, 4, 1), (1005, 5, 2), (1006, 4, 1), (1006, 5, 2),
  (1007, 4, 1), (1007, 5, 2), (1008, 4, 1), (1008, 5, 2), (1009, 4, 1), (1009, 5, 2), (1010, 4, 1), (1010, 5, 2),
  (1011, 4, 1), (1011, 5, 2), (1012, 4, 1), (1012, 5, 2), (1013, 4, 1), (1013, 5, 2), (1014, 4, 1), (1014, 5, 2),
  (1015, 4, 1), (1015, 5, 2), (1016, 4, 1), (1016, 5, 2), (1017, 4, 1), (1017, 5, 2), (1018, 4, 1), (1018, 5, 2),
  (1019, 4, 1), (1019, 5, 2), (1020, 4, 1), (1020, 5, 2), (1021, 4, 1), (1021, 5, 2), (1022, 4, 1), (1022, 5, 2),
  (1023, 4, 1), (1023, 5, 2), (1024, 4, 1), (1024, 5, 2), (1025, 4, 1), (1025, 5, 2), (1026, 4, 1), (1026, 5, 2),
  (1027, 4, 1), (1027, 5, 2), (1028, 4, 1), (1028, 5, 2), (1029, 4, 1), (1029, 5, 2), (1030, 4, 1), (1030, 5, 2),
  (48, 9, 1), (49, 9, 1), (49, 8, 2), (50, 9, 1), (51, 9, 1), (52, 9, 1), (52, 8, 2), (53, 9, 1),
  (54, 9, 1), (55, 9, 1), (56, 1, 1), (56, 2, 2), (56, 10, 3), (57, 1, 1), (57, 2, 2), (57, 10, 3),
  (58, 2, 1), (1031, 2, 1), (1032, 2, 1), (60, 2, 1), (61, 2, 1), (62, 2, 1), (63, 6, 1), (64, 11, 1),
  (65, 11, 1), (66, 11, 1), (67, 11, 1), (68, 11, 1), (69, 11, 1), (1033, 6, 1), (1034, 6, 1), (71, 6, 1),
  (72, 6, 1), (73, 6, 1), (79, 6, 1), (80, 12, 1), (87, 13, 1), (1037, 14, 1), (1038, 14, 1), (1039, 14, 1),
  (1039, 15, 2), (1040, 14, 1), (1040, 15, 2), (1041, 14, 1), (1041, 15, 2), (1042, 14, 1), (1042, 15, 2), (94, 14, 1),
  (94, 15, 2), (95, 14, 1), (97, 14, 1), (1043, 16, 1), (1044, 16, 1), (99, 16, 1), (100, 16, 1), (102, 16, 1),
  (103, 16, 1), (104, 14, 1), (104, 15, 2), (105, 17, 1), (106, 17, 1), (122, 18, 1), (122, 19, 2), (123, 18, 1),
  (123, 19, 2), (124, 18, 1), (124, 19, 2), (125, 18, 1), (125, 19, 2), (126, 18, 1), (126, 19, 2), (127, 18, 1),
  (127, 19, 2), (128, 18, 1), (128, 19, 2), (129, 18, 1), (129, 19, 2), (130, 18, 1), (130, 19, 2), (134, 18, 1);

insert into public.menu_settings (business_id, base_type, items) values
  (1, 'categories', '[1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 15]'),
  (2, 'categories', '[16, 17, 18]');

-- Locations ------------------------------------------------------------------------------------------------------------
-- The first never closes, so that everything can be tried at any hour.

create or replace function pg_temp.week(p_from text, p_to text) returns jsonb language sql as $$
  select jsonb_agg(jsonb_build_object(
    'day', day, 'open', true,
    'standard', slots, 'delivery', slots, 'takeout', slots
  ))
  from unnest(array['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']) day,
    lateral (select jsonb_build_array(jsonb_build_object('from', p_from, 'to', p_to)) slots) s
$$;

insert into public.working_hours (id, business_id, name, hours, timezone) values
  (1, 1, 'Around the clock', pg_temp.week('00:00', '24:00'), 'America/New_York'),
  (2, 1, 'Lunch to late', pg_temp.week('11:00', '23:00'), 'America/New_York'),
  (3, 2, 'Taqueria', pg_temp.week('10:30', '01:00'), 'America/Denver');

insert into public.locations (
  id, business_id, merchant_id, menu_id, working_hours_id, name, address, phone, email, latitude, longitude, timezone,
  language, delivery, fulfillment_types, primary_color
) values
  (1, 1, 1, 1, 1, 'Juniper Riverside',
    '{"street": "218 Battery Walk", "city": "Burlington", "state": "VT", "zip": "05401"}',
    '+18025550114', 'riverside@juniper.demo.test', 44.4759, -73.2121, 'America/New_York', 'en',
    '{"fee_cents": 399}', '{dine-in,pickup,delivery}', '#DC2626'),
  (2, 1, 1, 1, 2, 'Juniper Old Mill',
    '{"street": "9 Canal Street", "city": "Winooski", "state": "VT", "zip": "05404"}',
    '+18025550137', 'oldmill@juniper.demo.test', 44.4914, -73.1857, 'America/New_York', 'en',
    '{"fee_cents": 499}', '{dine-in,pickup,delivery}', '#0F766E'),
  (3, 2, 2, 2, 3, 'Casa Verano',
    '{"street": "3310 Tejon Row", "city": "Denver", "state": "CO", "zip": "80211"}',
    '+17205550162', 'hola@verano.demo.test', 39.7644, -105.0111, 'America/Denver', 'en',
    '{"fee_cents": 350}', '{dine-in,pickup,delivery}', '#EA580C');

insert into private.location_admin_passwords (location_id, password_hash)
select id, extensions.crypt('2468', extensions.gen_salt('bf', 6)) from public.locations;

insert into public.terminal_locations (business_id, location_id, stripe_id, livemode) values
  (1, 1, 'tml_riverside_test', false), (1, 2, 'tml_oldmill_test', false), (2, 3, 'tml_highlands_test', false);

insert into public.taxes (state, zipcodes, rates) values
  ('VT', '{05401,05404}', '{"default": 10}'),
  ('CO', '{80211}', '{"default": 8.81, "fastfood": 8}'),
  ('VT', '{}', '{"default": 9}'),
  ('CO', '{}', '{"default": 2.9}'),
  ('NY', '{}', '{"default": 8.875}');

insert into public.employees (user_id, business_id, location_id, role, data)
select
  id, business_id, location_id, case role when 'taqueria' then 'cashier' else role end,
  jsonb_build_object('name', name, 'email', role || '@demo.test', 'phone', '+18025550190', 'status', 'available')
from people where not office;

-- Drivers --------------------------------------------------------------------------------------------------------------

insert into public.driver_profiles (
  employee_id, user_id, assigned_business_id, assigned_location_ids, name, email, phone, driver_pool_type, status,
  vehicle_type, license_plate, compensation_type, rate_per_mile_cents, fixed_delivery_fee_cents, commission_bps,
  base_hourly_cents, rating, completed_deliveries_count
)
select
  e.id, e.user_id, 1, '[1]'::jsonb, 'Diego Santos', 'driver@demo.test', '+18025550171', 'internal', 'available', 'car',
  'VT 318 KTE', 'hybrid', 65, 250, 0, 900, 4.9, 412
from public.employees e where e.role = 'driver'
union all select null, null, 1, '[1, 2]'::jsonb, 'Hanna Weiss', null, '+18025550172', 'internal', 'available', 'scooter',
  'VT 77 RS', 'fixed_fee', 0, 450, 0, 0, 4.7, 198
union all select null, null, 1, '[]'::jsonb, 'Marcus Cole', null, '+18025550173', 'internal', 'on_break', 'bicycle',
  null, 'per_mile', 110, 0, 0, 0, 4.8, 95
union all select null, null, 2, '[]'::jsonb, 'Lucía Romero', null, '+17205550174', 'internal', 'available', 'car',
  'CO 204 BXL', 'percentage_commission', 0, 0, 1200, 0, 4.9, 260
union all select null, null, null, '[]'::jsonb, 'Swift Couriers', null, '+18005550175', 'pooled', 'available', 'car',
  'VT 991 SWC', 'fixed_fee', 0, 600, 0, 0, 4.5, 1840
union all select null, null, 1, '[2]'::jsonb, 'Ines Varga', null, '+18025550176', 'internal', 'available', 'car',
  'VT 502 LIN', 'hybrid', 65, 250, 0, 900, 4.6, 121
union all select null, null, null, '[]'::jsonb, 'Lakeside Riders', null, '+18005550177', 'pooled', 'available', 'scooter',
  'VT 15 LR', 'fixed_fee', 0, 550, 0, 0, 4.4, 960;

-- Drives too, but has no profile yet: that comes with the first delivery.
insert into public.employees (business_id, location_id, role, data) values
  (1, 1, 'driver', '{"name": "Tom Becker", "phone": "+18025550178", "status": "available"}');

-- Customers ------------------------------------------------------------------------------------------------------------

create or replace function pg_temp.address(p_street text, p_apt text, p_city text, p_state text, p_zip text, p_lat float, p_lng float)
returns jsonb language sql as $$
  select jsonb_build_object(
    'street', p_street, 'apt', p_apt, 'city', p_city, 'state', p_state, 'zip', p_zip, 'lat', p_lat, 'lng', p_lng,
    'formatted', concat_ws(', ', p_street, p_city, p_state || ' ' || p_zip)
  )
$$;

create temp table places (business_id bigint, place integer, address jsonb);
insert into places values
  (1, 0, pg_temp.address('41 Maple Terrace', '2', 'Burlington', 'VT', '05401', 44.4806, -73.2089)),
  (1, 1, pg_temp.address('760 Lakeview Avenue', null, 'Burlington', 'VT', '05401', 44.4691, -73.2196)),
  (1, 2, pg_temp.address('12 Harbor Road', '5B', 'Burlington', 'VT', '05401', 44.4779, -73.2204)),
  (1, 3, pg_temp.address('305 Union Street', null, 'Burlington', 'VT', '05401', 44.4702, -73.2066)),
  (1, 4, pg_temp.address('88 Weaver Lane', '14', 'Winooski', 'VT', '05404', 44.4934, -73.1836)),
  (1, 5, pg_temp.address('1420 Spear Hill', null, 'South Burlington', 'VT', '05403', 44.4469, -73.1953)),
  (2, 0, pg_temp.address('2901 Zuni Court', null, 'Denver', 'CO', '80211', 39.7589, -105.0152)),
  (2, 1, pg_temp.address('1775 Boulder Street', '301', 'Denver', 'CO', '80211', 39.7573, -105.0099)),
  (2, 2, pg_temp.address('4020 Tennyson Place', null, 'Denver', 'CO', '80212', 39.7729, -105.0438));

insert into public.customers (business_id, name, phone, email, addresses, created_at)
select
  p.business_id, p.name, case p.business_id when 1 then '+802555' else '+720555' end || to_char(200 + p.n, 'FM0000'),
  case when p.n % 3 > 0 then lower(split_part(p.name, ' ', 1)) || p.n || '@example.com' end,
  (
    select jsonb_agg(address) from (
      select a.address from places a where a.business_id = p.business_id order by (a.place + p.n) % 5 limit 1 + p.n % 3
    ) a
  ),
  now() - p.n * interval '3 days'
from (
  select case when n > 24 then 2 else 1 end as business_id, name, n::integer from unnest(array[
    'Olivia Hart', 'Benjamin Cho', 'Amara Diallo', 'Felix Novak', 'Grace O''Neill', 'Hiroshi Tanaka', 'Isabel Cruz',
    'Jack Thornton', 'Keisha Brown', 'Leon Fischer', 'Mila Petrova', 'Noah Friedman', 'Ava Sinclair', 'Omar Haddad',
    'Penelope Dunn', 'Quentin Ross', 'Renée Dubois', 'Stella Marino', 'Tomás Herrera', 'Uma Krishnan', 'Victor Lang',
    'Willa James', 'Xavier Moore', 'Yara Nassar', 'Zoe Kendall', 'Adrián Peña', 'Beatriz Solano', 'Caleb Wright',
    'Daniela Ortiz', 'Ethan Brooks', 'Frida Castillo', 'Gabriel Luna'
  ]) with ordinality as names (name, n)
) p;

-- Orders ---------------------------------------------------------------------------------------------------------------
-- The last four hours of today in every state, then two weeks for the reports. Picked by a checksum, so that every
-- start shows the same restaurant.

create or replace function pg_temp.pick(p_seed text, p_from integer) returns integer language sql immutable as $$
  select (('x' || substr(md5(p_seed), 1, 7))::bit(28)::integer % p_from)
$$;

create temp table plan as
select
  row_number() over (order by created_at, location_id) as id, p.*,
  case when kind < 50 then 'dine-in' when kind < 76 then 'pickup' else 'delivery' end as fulfillment_type,
  -- A delivery is never paid in cash at the counter, but may be at the door.
  case
    when status in ('abandoned', 'pay-later') then null
    when pay < 36 and (kind < 76 or status = 'done') then 'cash'
    when pay < 36 then null
    when pay < 80 then 'card-present'
    else 'keyed-in'
  end as paid_by
from (
  select
    l.id as location_id, l.business_id, day, last_day, n,
    case when n > 100 then 76 + n % 24 else pg_temp.pick(l.id || '/kind/' || day || '/' || n, 100) end as kind,
    pg_temp.pick(l.id || '/pay/' || day || '/' || n, 100) as pay,
    case
      when n > 100 then now() - (n - 100) * interval '8 minutes' - pg_temp.pick(l.id || '/' || n, 240) * interval '1 second'
      when day = 0 then now() - n * interval '6 minutes' - pg_temp.pick(l.id || '/' || n, 240) * interval '1 second'
      else date_trunc('day', now() at time zone l.timezone) at time zone l.timezone - day * interval '1 day'
        + interval '11 hours' + n * interval '24 minutes' + pg_temp.pick(day || '/' || n, 900) * interval '1 second'
    end as created_at,
    case
      when n > 120 then 'done'
      when n > 108 then 'ready'
      when n > 102 then 'in-process'
      when n > 100 then 'pending'
      when day > 0 and n % 23 = 7 then 'cancelled'
      when day > 0 and n % 29 = 11 then 'refunded'
      when day = last_day and n = 5 then 'ready'
      when day > 0 then 'done'
      when n in (6, 13, 21) then 'abandoned'
      when n in (3, 9) then 'pay-later'
      when n <= 5 then 'pending'
      when n <= 12 then 'in-process'
      when n <= 17 then 'ready'
      when n = 24 then 'cancelled'
      when n = 30 then 'refunded'
      else 'done'
    end as status
  from public.locations l, generate_series(0, 14) day, generate_series(1, 128) n,
    -- Until six in the morning, the evening before is still going on.
    lateral (select 1 + (extract(hour from now() at time zone l.timezone) < 6)::integer as last_day) d
  where n <= case when day = 0 then 38 else 24 end - (l.id - 1) * 5
    -- This evening many want their food brought.
    or (day = 0 and n between 101 and 128 - (l.id - 1) * 6)
) p;

create temp table lines as
select
  p.id as plan_id, line, i.id as item_id, i.price, i.name,
  1 + pg_temp.pick(p.id || '/many/' || line, 5) / 4 as quantity,
  pg_temp.pick(p.id || '/note/' || line, 12) = 0 as noted
from plan p
cross join generate_series(1, 4) line
join (
  select i.*, row_number() over (partition by i.business_id order by i.id) - 1 as place,
    count(*) over (partition by i.business_id) as count
  from public.items i where i.type <> 'variable'
) i on i.business_id = p.business_id and i.place = pg_temp.pick(p.id || '/dish/' || line, i.count::integer)
where line <= 1 + pg_temp.pick(p.id || '/lines', 4);

create temp table amounts as
select
  p.*, l.subtotal, round(l.subtotal * case p.business_id when 1 then 0.10 else 0.0881 end)::integer as tax,
  case when p.fulfillment_type = 'delivery' then (loc.delivery ->> 'fee_cents')::integer else 0 end as delivery_fee,
  case
    when p.paid_by = 'card-present' and p.pay % 3 > 0 then round(l.subtotal * 0.18)::integer
    else 0
  end as tip,
  c.id as customer_id, c.name as customer_name, c.phone as customer_phone, c.email as customer_email,
  c.addresses -> 0 as address
from plan p
join (select plan_id, sum(price * quantity)::integer as subtotal from lines group by plan_id) l on l.plan_id = p.id
join public.locations loc on loc.id = p.location_id
left join (
  select c.*, row_number() over (partition by business_id order by id) - 1 as place, count(*) over (partition by business_id)
  from public.customers c
) c on c.business_id = p.business_id and c.place = pg_temp.pick(p.id || '/who', c.count::integer)
  and (p.fulfillment_type <> 'dine-in' or p.kind % 5 = 0);

insert into public.transactions (id, business_id, location_id, status, total, charged, created_at, updated_at)
select
  id, business_id, location_id,
  case
    when status = 'refunded' then 'refunded'
    when status = 'cancelled' then 'canceled'
    when paid_by = 'keyed-in' and status <> 'done' then 'requires_capture'
    else 'succeeded'
  end,
  subtotal + tax + delivery_fee + tip,
  case
    when status in ('refunded', 'cancelled') or (paid_by = 'keyed-in' and status <> 'done') then 0
    else subtotal + tax + delivery_fee + tip
  end,
  created_at, created_at
from amounts where paid_by is not null;

insert into public.orders (
  id, number, business_id, location_id, customer_id, transaction_id, status, payment_status, payment_method,
  fulfillment_type, source, closed, "subTotal", "salesTax", tip, total, delivery_fee, processing_fee_payer,
  service_fee_payer, table_number, instructions, delivery_address, driver_id, driver_profile_id, created_at, updated_at
)
select
  a.id, 100 + row_number() over (partition by a.location_id order by a.created_at), a.business_id, a.location_id,
  a.customer_id, t.id, case a.status when 'pay-later' then 'pending' else a.status end,
  replace(t.status, 'succeeded', 'paid'), coalesce(a.paid_by, 'cash'), a.fulfillment_type,
  case when a.kind % 11 = 0 then 'phone' else 'pos' end, a.status in ('done', 'cancelled', 'refunded'),
  a.subtotal, a.tax, a.tip, a.subtotal + a.tax + a.delivery_fee + a.tip, a.delivery_fee, b.processing_fee_payer,
  b.service_fee_payer, case when a.fulfillment_type = 'dine-in' then 1 + a.kind % 24 end,
  case when a.fulfillment_type = 'delivery' and a.pay % 3 = 0 then 'Please ring twice.' end,
  case when a.fulfillment_type = 'delivery' then a.address end, d.employee_id, d.id, a.created_at,
  least(now(), a.created_at + interval '25 minutes')
from amounts a join public.businesses b on b.id = a.business_id left join public.transactions t on t.id = a.id
left join public.driver_profiles d on a.fulfillment_type = 'delivery'
  and (a.status = 'done' or (a.status = 'ready' and pg_temp.pick(a.id || '/out', 3) > 0))
  -- Nobody drives for two locations on the same day.
  and d.id = case a.location_id when 1 then (array[1, 2, 3, 7])[1 + pg_temp.pick(a.id || '/driver', 4)] when 2 then 6 else 4 end;

insert into public."orderItems" (order_id, item_id, name, quantity, price, "subTotal", "salesTax", total, instructions, done)
select
  l.plan_id, l.item_id, l.name, l.quantity, l.price, l.price * l.quantity, tax, l.price * l.quantity + tax,
  case when l.noted then 'No onions, please' end, o.status in ('ready', 'done')
from lines l join public.orders o on o.id = l.plan_id,
  lateral (select round(l.price * l.quantity * case o.business_id when 1 then 0.10 else 0.0881 end)::integer as tax) t
order by l.plan_id, l.line;

insert into public."orderFulfillment" (order_id, method, address, contact, instructions, fee, tip, status)
select
  a.id, a.fulfillment_type, o.delivery_address,
  case when a.customer_id is not null then
    jsonb_build_object('name', a.customer_name, 'email', a.customer_email, 'phone', a.customer_phone)
  end,
  o.instructions, a.delivery_fee, a.tip, 'pending'
from amounts a join public.orders o on o.id = a.id;

insert into public.charges (
  order_id, transaction_id, business_id, location_id, payment_method, amount, net_amount_cents, status, refunded,
  processor_transaction_id, processor_merchant_id, card_country, data, created_at
)
select
  o.id, t.id, o.business_id, o.location_id, o.payment_method, t.total, t.charged, t.status,
  case t.status when 'refunded' then t.total else 0 end,
  case when is_card then 'pi_demo' || to_char(o.id, 'FM000000') end,
  case when is_card then m.related_accounts ->> 'test_account_id' end,
  case when is_card then 'US' end,
  case
    when is_card then jsonb_build_object('brand', 'visa', 'last4', '4242', 'can_be_raised', o.payment_method = 'keyed-in')
    else jsonb_build_object('received', t.total, 'change', 0)
  end,
  o.created_at
from public.orders o
join public.transactions t on t.id = o.transaction_id
join public.merchants m on m.business_id = o.business_id,
  lateral (select o.payment_method <> 'cash' as is_card) c;

-- Left over ------------------------------------------------------------------------------------------------------------
-- What nobody closed the day before: finished orders, forgotten ones, one of them unpaid, and cards that are only held.

create temp table forgotten as
select p.id, p.paid_by = 'keyed-in' as held, row_number() over (partition by p.location_id, p.paid_by = 'keyed-in' order by p.n desc) as place
from plan p where p.day = p.last_day and p.status = 'done' and p.fulfillment_type <> 'delivery';
delete from forgotten where place > case when held then 2 else 11 end;

update public.orders o set
  closed = false,
  status = case when f.held then 'ready' when f.place > 8 then (array['pending', 'in-process', 'ready'])[f.place - 8] else 'done' end,
  payment_status = case when f.held then 'requires_capture' when f.place <> 9 then o.payment_status end
from forgotten f where f.id = o.id;
delete from public.charges c using forgotten f where f.id = c.transaction_id and not f.held and f.place = 9;
delete from public.transactions t using forgotten f where f.id = t.id and not f.held and f.place = 9;
update public.transactions t set status = 'requires_capture', charged = 0 from forgotten f where f.id = t.id and f.held;
update public.charges c set status = 'requires_capture', net_amount_cents = 0
from forgotten f where f.id = c.order_id and f.held;

-- Today one guest got the cash back for a finished order, and another a part of what the card had paid.
with latest as (
  select distinct on (location_id, payment_method) id, payment_method
  from public.orders where status = 'done' and fulfillment_type <> 'delivery' and created_at > now() - interval '4 hours'
  order by location_id, payment_method, created_at desc
)
select case o.payment_method
  when 'cash' then public.pos_record_cancel(owner.id, jsonb_build_object('order_id', o.id, 'is_returned', true), null, '[]')
  else public.pos_record_refund(
    owner.id, jsonb_build_object('order_id', o.id, 'amount', 500), null,
    jsonb_build_array(jsonb_build_object(
      'intent_id', c.processor_transaction_id, 'status', 'succeeded', 'amount', c.amount, 'refunded', 500
    ))
  ) end
from latest o join public.charges c on c.order_id = o.id, (select id from people where role = 'owner') owner
where o.payment_method in ('cash', 'card-present');

-- Deliveries -----------------------------------------------------------------------------------------------------------
-- Each driver has one shift a day; the present one is still open, also past midnight.

create temp table runs as
select
  o.*, o.payment_method = 'cash' as at_the_door, (o.created_at at time zone l.timezone)::date as day,
  0.6 + pg_temp.pick(o.id || '/miles', 40) / 10.0 as miles,
  case
    when o.status = 'done' then 'delivered'
    -- A shift is settled only once everything has been brought.
    when o.payment_method <> 'cash' and o.created_at < now() - interval '5 hours' then 'delivered'
    -- Brought already, but not ticked off at the counter yet.
    when o.payment_status = 'paid' and pg_temp.pick(o.id || '/there', 3) = 0 then 'delivered'
    else (array['assigned', 'picked_up'])[1 + pg_temp.pick(o.id || '/gone', 2)]
  end as progress
from public.orders o join public.locations l on l.id = o.location_id
where o.driver_profile_id is not null;

insert into public.driver_shifts (driver_id, business_id, location_id, status, started_at, ended_at, settled_at, starting_cash_float_cents)
select
  driver_profile_id, business_id, location_id, case when is_today then 'open' else 'pending_settlement' end,
  min(created_at) - interval '20 minutes', case when not is_today then max(created_at) + interval '1 hour' end,
  case when not is_today then max(created_at) + interval '70 minutes' end, 5000
from runs, lateral (select created_at > now() - interval '5 hours' as is_today) t
group by driver_profile_id, business_id, location_id, is_today, case when not is_today then day end;

insert into public.delivery_assignments (
  order_id, driver_id, shift_id, business_id, location_id, status, pool_source, distance_miles, payment_method,
  is_cash_order, order_total_cents, cash_to_collect_cents, cash_collected_cents, proof_of_delivery_note, assigned_at,
  picked_up_at, delivered_at, dropoff_address, customer_name, customer_phone, updated_at
)
select
  r.id, d.id, s.id, r.business_id, r.location_id, r.progress, d.driver_pool_type, r.miles, r.payment_method,
  r.at_the_door, r.total, case when r.at_the_door then r.total else 0 end,
  case when r.progress = 'delivered' then case when r.at_the_door then r.total else 0 end end,
  case when r.progress = 'delivered' then
    (array['[POS_DISPATCH_DELIVERED]', '[POS_DRIVER_RETURN]', '[POS_KDS_DONE]', null])[1 + pg_temp.pick(r.id || '/end', 4)]
  end,
  r.created_at + interval '6 minutes', case when r.progress <> 'assigned' then r.created_at + interval '9 minutes' end,
  case when r.progress = 'delivered' then least(now(), r.created_at + interval '27 minutes') end,
  r.delivery_address, c.name, c.phone, least(now(), r.created_at + interval '27 minutes')
from runs r
join public.driver_profiles d on d.id = r.driver_profile_id
join public.driver_shifts s on s.driver_id = d.id and s.location_id = r.location_id
  and r.created_at between s.started_at and coalesce(s.ended_at, now())
left join public.customers c on c.id = r.customer_id;

-- One delivery was forgotten yesterday, and is on its way only now.
with late as (
  update public.delivery_assignments a set
    driver_id = f.driver_id, shift_id = f.shift_id, status = 'picked_up', assigned_at = now() - interval '12 minutes',
    picked_up_at = now() - interval '9 minutes', delivered_at = null, proof_of_delivery_note = null, updated_at = now()
  from (
    select distinct on (p.location_id) p.id, s.driver_id, s.id as shift_id
    from plan p join public.driver_shifts s on s.location_id = p.location_id and s.status = 'open'
    where p.day = p.last_day and p.status = 'done' and p.fulfillment_type = 'delivery' and p.paid_by <> 'cash'
    order by p.location_id, p.n desc, s.id
  ) f
  where a.order_id = f.id
  returning a.order_id, a.driver_id
)
update public.orders o set status = 'ready', closed = false, driver_profile_id = late.driver_id
from late where o.id = late.order_id;

update public.driver_profiles d set status = 'on_delivery'
where exists (select 1 from public.delivery_assignments a where a.driver_id = d.id and a.status <> 'delivered');

-- One delivery came back, and waits for another driver.
insert into public.delivery_assignments (
  order_id, business_id, location_id, status, payment_method, order_total_cents, notes, assigned_at, updated_at,
  dropoff_address, customer_name, customer_phone
)
select distinct on (o.location_id)
  o.id, o.business_id, o.location_id, 'offered', o.payment_method, o.total, '[POS_RETURN_TO_QUEUE]',
  o.created_at + interval '6 minutes', o.created_at + interval '20 minutes', o.delivery_address, c.name, c.phone
from public.orders o left join public.customers c on c.id = o.customer_id
where o.fulfillment_type = 'delivery' and o.status = 'ready' and o.payment_status = 'paid' and o.driver_profile_id is null
order by o.location_id, o.created_at;

-- The last guest who paid at the door was short of cash, and the order is paid with what there was.
with short as (
  update public.delivery_assignments set cash_collected_cents = cash_collected_cents - 500
  where id = (
    select id from public.delivery_assignments where location_id = 1 and cash_collected_cents > 500
    order by assigned_at desc limit 1
  )
  returning order_id
)
update public.charges c set amount = amount - 500, net_amount_cents = net_amount_cents - 500
from short where c.order_id = short.order_id;

-- The books of each shift, as its last change left them.
select count(private.recalculate_shift(id)) from public.driver_shifts;
alter table public.driver_shifts disable trigger stamp_change;
update public.driver_shifts set status = 'settled', updated_at = settled_at where settled_at is not null;
alter table public.driver_shifts enable trigger stamp_change;

-- Working times and releases -------------------------------------------------------------------------------------------

insert into public.work_shifts (user_id, location_id, clock_in, clock_out, total_hours, status)
select
  p.id, p.location_id, now() - day * interval '1 day' - interval '7 hours', now() - day * interval '1 day', 7, 'completed'
from people p, generate_series(1, 6) day where p.role in ('cashier', 'manager', 'staff');

insert into public.app_releases (
  app_name, version, runtime_version, build_number, github_release_tag, release_notes
) values ('pos', '2.5.4', '2.5.4', 254, 'v2.5.4', 'Orders taken without network are sent once, whatever happens in between.');

-- New rows continue after the ones above.
select setval(pg_get_serial_sequence(format('public.%I', t), 'id'), m)
from (
  values
    ('businesses', (select max(id) from public.businesses)), ('merchants', (select max(id) from public.merchants)),
    ('websites', (select max(id) from public.websites)), ('working_hours', (select max(id) from public.working_hours)),
    ('menus', (select max(id) from public.menus)), ('categories', (select max(id) from public.categories)),
    ('items', (select max(id) from public.items)), ('modifiers', (select max(id) from public.modifiers)),
    ('locations', (select max(id) from public.locations)), ('orders', (select max(id) from public.orders)),
    ('transactions', (select max(id) from public.transactions))
) highest (t, m);

drop table people, places, plan, lines, amounts, forgotten, runs;
