-- The books of an invented tea merchant, for the example reports.
CREATE TABLE products (id INTEGER PRIMARY KEY, name TEXT, english TEXT, unit TEXT, price REAL);
INSERT INTO products VALUES
  (1, '西湖龙井', 'Dragon Well', '罐 tin', 268),
  (2, '洞庭碧螺春', 'Green Snail Spring', '罐 tin', 198.5),
  (3, '武夷大红袍', 'Big Red Robe', '盒 box', 326),
  (4, '安溪铁观音', 'Iron Goddess', '盒 box', 148.8),
  (5, '祁门红茶', 'Keemun Black', '罐 tin', 126),
  (6, '白毫银针', 'Silver Needle', '盒 box', 412.5),
  (7, '云南普洱', 'Aged Pu-erh', '饼 cake', 235),
  (8, '茉莉花茶', 'Jasmine Pearls', '袋 bag', 68.9);

CREATE TABLE customers (id INTEGER PRIMARY KEY, name TEXT, english TEXT, region TEXT, address TEXT);
INSERT INTO customers VALUES
  (1, '听雨轩茶馆', 'Rain Pavilion Teahouse', '华东 East', '苏州市平江路 18 号'),
  (2, '望江楼酒店', 'Riverview Hotel', '华东 East', '上海市滨江大道 260 号'),
  (3, '南园食府', 'South Garden Restaurant', '华南 South', '广州市荔湾路 77 号'),
  (4, '海棠百货', 'Crabapple Stores', '华南 South', '深圳市海德三道 9 号'),
  (5, '松风书屋', 'Pine Wind Books', '华北 North', '北京市国子监街 42 号'),
  (6, '津门茶行', 'Harbour Tea Traders', '华北 North', '天津市大沽北路 115 号');

CREATE TABLE orders (id INTEGER PRIMARY KEY, customer INTEGER REFERENCES customers, day DATE);
CREATE TABLE items (order_id INTEGER REFERENCES orders, product INTEGER REFERENCES products,
                    quantity INTEGER);

-- Eighteen orders in a quarter, of two to four items each.
WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 17)
INSERT INTO orders SELECT 26101 + i, 1 + i * 5 % 6, date('2026-07-02', (i * 5) || ' days') FROM n;
INSERT INTO items
SELECT orders.id, products.id, 6 + (orders.id * 7 + products.id * 29) % 23 * 3
FROM orders, products WHERE (orders.id * 3 + products.id * 5) % 8 < 2 + orders.id * 7 % 11 % 3;

CREATE VIEW sales AS
SELECT o.day, c.region, c.name AS customer, p.name || '  ' || p.english AS tea, i.quantity,
       i.quantity * p.price AS amount
FROM items i JOIN orders o ON o.id = i.order_id JOIN customers c ON c.id = o.customer
  JOIN products p ON p.id = i.product;
CREATE VIEW months AS
SELECT strftime('%Y-%m', day) AS month, sum(amount * (region LIKE '%East')) AS east,
       sum(amount * (region LIKE '%North')) AS north, sum(amount * (region LIKE '%South')) AS south
FROM sales GROUP BY month;

CREATE TABLE letters (subject TEXT, english_subject TEXT, body TEXT, english_body TEXT);
INSERT INTO letters VALUES ('秋茶品鉴会邀请函', 'The autumn teas have arrived',
'承蒙一年来的信任与关照，青岚茶业全体同仁谨致谢意。今年入秋以来，山间昼暖夜凉，雨水适中，茶树生长舒缓，叶片肥厚，正是多年难遇的好年景。
安溪的铁观音已于寒露前后采制完毕，兰香清长，回甘明显；武夷山的大红袍经三道炭焙，火气渐退，岩韵初显。福鼎的白毫银针数量不多，我们已按您去年的用量预留了一份。
我们定于十一月十四日（星期六）下午二时，在杭州龙井路茶室举办秋茶品鉴会。届时，三位制茶师傅将亲自冲泡，讲述每一款茶从鲜叶到成品的经过，并解答储存与冲泡方面的问题。
随函附上第三季度的对账单，敬请核对。十一月底以前确认的订单，仍按今年春季的价格结算，运费由我们承担。如蒙光临，请于十一月七日前告知人数，以便安排茶席。',
'Thank you for another year of trust. Warm days, cool nights and gentle rain let the bushes grow slowly this autumn, and the leaves are the finest that we have seen in many years.
The Iron Goddess from Anxi was picked in early October and has a long orchid scent. The Big Red Robe has had its third roasting over charcoal and is just beginning to show its depth. Silver Needle is scarce, so we have set aside as much as you took last year.
Please join us for a tasting on Saturday, 14 November, at two in the afternoon, in our tea room in Hangzhou. Three of our tea makers will pour for you and tell how each tea found its way from the hillside to the cup.
Your statement for the third quarter is enclosed. Orders confirmed by the end of November keep our spring prices, and we pay the carriage. Do let us know by 7 November how many of you will come.');
