/* sales_floor DATA.tsv OUT.pdf: the report of limit.h through libharu.
 * Ratios can be compared with earlier ones only as long as this program's work stays as it is. */
#include "limit.h"
#include <hpdf.h>

#define FONT "/usr/share/fonts/truetype/arphic/uming.ttc"

static HPDF_Doc pdf;
static HPDF_Page at;
static HPDF_Font font;

static void failed(HPDF_STATUS error, HPDF_STATUS detail, void *data)
{
    (void)data;
    fprintf(stderr, "libharu: error %04lx, detail %ld\n", (unsigned long)error, (long)detail);
    exit(1);
}

static void begin_page(void)
{
    at = HPDF_AddPage(pdf);
    HPDF_Page_SetWidth(at, PAGE_WIDTH);
    HPDF_Page_SetHeight(at, PAGE_HEIGHT);
    HPDF_Page_SetLineWidth(at, 0.5);
}

static void text(double x, double y, double size, const char *s)
{
    HPDF_Page_BeginText(at);
    HPDF_Page_SetFontAndSize(at, font, size);
    HPDF_Page_TextOut(at, x, PAGE_HEIGHT - y, s);
    HPDF_Page_EndText(at);
}

static void rule(double x1, double x2, double y)
{
    HPDF_Page_MoveTo(at, x1, PAGE_HEIGHT - y);
    HPDF_Page_LineTo(at, x2, PAGE_HEIGHT - y);
    HPDF_Page_Stroke(at);
}

static void end_page(void)
{
}

int main(int argc, char **argv)
{
    if (argc != 3)
        return 2;
    pdf = HPDF_New(failed, NULL);
    HPDF_SetCompressionMode(pdf, HPDF_COMP_ALL);
    HPDF_UseUTFEncodings(pdf);
    font = HPDF_GetFont(pdf, HPDF_LoadTTFontFromFile2(pdf, FONT, 0, HPDF_TRUE), "UTF-8");
    report(argv[1]);
    HPDF_SaveToFile(pdf, argv[2]);
    HPDF_Free(pdf);
    return 0;
}
