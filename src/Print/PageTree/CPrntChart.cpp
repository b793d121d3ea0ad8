/*
 * Resets the chart's hit regions before it is drawn in either way, and releases its collected data
 * when the placed control is destroyed.
 */
#include "Print/PageTree/CPrntChart.h"

#include "define/Chart/CZRChart.h"

namespace ZRPrint {

using ZRDefine::CZRChart;

// The cast relies on Create, which makes this class only for the type zrctChart.
CPrntChart::~CPrntChart() { static_cast<CZRChart&>(*Definition).ReleaseCollectedData(); }

void CPrntChart::Draw() {
  static_cast<CZRChart&>(*Definition).HitRegions.ResetHitRegions();
  CPrntControl::Draw();
}

void CPrntChart::DrawForExport(CDrawDevice& device) {
  static_cast<CZRChart&>(*Definition).HitRegions.ResetHitRegions();
  CPrntControl::DrawForExport(device);
}

}  // namespace ZRPrint
