/*
 * Draws a line if its rectangle, grown by one unit to give it an area, is on the present page.
 */
#include "Print/PageTree/CPrntLine.h"

namespace ZRPrint {

void CPrntLine::OutputOnPage() {
  if (IsOnPresentPage(Rectangle.ShrunkBy(-1))) Draw();
}

}  // namespace ZRPrint
