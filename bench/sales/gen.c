/* sales_rows N: writes N deterministic sales rows to standard output, sorted by region and customer.
 * One row a line, UTF-8, tab separated:
 *   region customer order date product quantity price amount
 * Each customer belongs to one region and has 40 to 60 rows. */
#include <stdint.h>
#include <stdio.h>
#include <stdlib.h>

/* The fixed start value makes every run with the same N print the same rows. It must not be zero,
   because shifts and exclusive ors would leave a zero state at zero. */
static uint64_t state = 0x9E3779B97F4A7C15u;

static unsigned pick(unsigned n) /* 0 .. n-1, xorshift64* */
{
    state ^= state >> 12;
    state ^= state << 25;
    state ^= state >> 27;
    /* The shift by 33 keeps the upper 31 bits of the product, which fit an unsigned. n must not be
       zero. */
    return (unsigned)((state * 0x2545F4914F6CDD1Du) >> 33) % n;
}

#define COUNT(a) (sizeof(a) / sizeof *(a))

static const char *const regions[8] = {"01 华北", "02 华东", "03 华南", "04 西南",
                                       "05 North", "06 East", "07 South", "08 West"};
static const char *const towns[] = {"上海", "广州", "成都", "天津", "Bergen", "Lisbon", "Oakland", "Perth"};
static const char *const trades[] = {"Harbor Trading", "Mill & Sons", "Granite Works", "Tool Supply",
                                     "贸易有限公司", "机电设备公司", "Fasteners Ltd.", "五金商行"};
static const char *const makes[] = {"不锈钢", "镀锌", "高强度", "Brass", "Black steel", "Nylon"};
static const char *const goods[] = {"六角螺栓", "自攻螺钉", "弹簧垫圈", "轴承座", "液压软管", "电缆接头",
                                    "hex bolt", "wood screw", "lock washer", "hose clamp", "cable gland", "wall anchor"};
static const char *const sizes[] = {"M4x16", "M6x25", "M8x40", "M10x60", "M12x80", "DN15", "DN25", "Ø32"};

int main(int argc, char **argv)
{
    /* Since left begins at 0, the first row starts the first customer. An argument that is not a
       number gives no rows. */
    long total = argc > 1 ? atol(argv[1]) : 1000, left = 0;
    int customer = 0;
    const char *region = "", *town = "", *trade = "";

    for (long i = 0; i < total; i++) {
        if (left-- == 0) {
            /* The row that starts a customer counts too, so 39 to 59 further rows make 40 to 60. */
            left = 39 + pick(21);
            customer++;
            /* The region changes only together with the customer. Of 1000 rows, row 125 gives 125
               * 8 / 1000 = 1, but a customer who began before it stays in region 0. */
            region = regions[i * 8 / total];
            town = towns[pick(COUNT(towns))];
            trade = trades[pick(COUNT(trades))];
        }
        /* Days stop at 28, so the date exists in every month. One more pick here would change all
           rows after it. */
        unsigned month = 1 + pick(12), day = 1 + pick(28), quantity = 1 + pick(500);
        unsigned long cents = 50 + pick(99950), amount = cents * quantity;
        const char *make = makes[pick(COUNT(makes))], *good = goods[pick(COUNT(goods))];
        printf("%s\tC%05d %s %s\tSO-%07ld\t2024-%02u-%02u\t%s %s %s\t%u\t%lu.%02lu\t%lu.%02lu\n",
               region, customer, town, trade, 1000001 + i, month, day,
               make, good, sizes[pick(COUNT(sizes))], quantity,
               cents / 100, cents % 100, amount / 100, amount % 100);
    }
    return 0;
}
