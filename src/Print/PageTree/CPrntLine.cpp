#include "Print/PageTree/CPrntLine.h"

#include "Print/PrintEngine/CPageRun.h"

namespace ZRPrint {

void CPrntLine::OutputOnPage() {
  if (!Rectangle.ShrunkBy(-1).IntersectedWith(Run.VisibleBand()).IsEmpty()) Draw();
}

}  // namespace ZRPrint
