/*
 * Shows either a list or the thumbnails below two painted tabs, and moves the main view when a
 * list entry is chosen. Both children are made in OnCreate and live side by side; a click on a tab
 * only decides which one is visible. The list takes its texts from the frame's page set, and
 * ShowEntry must read an index in the same way as FillBookmarkList has written it.
 */
#include "Viewer/Preview/CPrntNavWnd.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Text/AppendInteger.h"
#include "Viewer/Preview/CPrintViewerWnd.h"
#include "Viewer/UiPainting.h"
#include "user_texts.h"

namespace ZRPrint {

using namespace ZRViewer;
using ZRReuse::GetLangString;

namespace {

// The values of Tab index this table, so both must keep the same order.
constexpr TextId kTabCaptions[] = {TextId::BookmarksTab, TextId::ThumbnailsTab};
// The tabs stand on a strip of this height.
constexpr std::int32_t kStrip = 4;
// Bookmarks below this level are indented no further.
constexpr std::int32_t kDeepestLevel = 64;

std::int32_t TabHeight() { return CaptionFont()->Height() + 16; }

}  // namespace

void CPrntNavWnd::OnCreate() {
  list_ = Window().CreateListBox([this](std::int32_t index) { ShowEntry(index); });
  Thumbnails.Create(*this);
  ResetNavPane();
  ShowNavTab(activeTab_);
}

void CPrntNavWnd::ResetNavPane() {
  Thumbnails.ResetPages();
  FillBookmarkList();
}

void CPrntNavWnd::FillBookmarkList() {
  const std::shared_ptr<const CPageSet> set = frame_.Pages().GetSet();
  if (!set || set->Bookmarks.empty()) {
    return list_->SetEntries(frame_.Pages().GetCount(), [](std::int32_t index) {
      return GetLangString(TextId::PageNumber, {ZRReuse::IntegerText(index + 1)});
    });
  }
  // The callback shares ownership of the set, so the bookmarks it reads stay alive even when the
  // frame has moved on to other pages.
  list_->SetEntries(static_cast<std::int32_t>(set->Bookmarks.size()), [set](std::int32_t index) {
    const CBookmark& bookmark = set->Bookmarks[index];
    // Two spaces stand for a level: level 3 gets 6, a negative level none, and level 100 gets 128.
    return std::u16string(2 * std::clamp(bookmark.Level, 0, kDeepestLevel), u' ') + bookmark.Text;
  });
}

void CPrntNavWnd::ShowEntry(std::int32_t index) {
  const auto set = frame_.Pages().GetSet();
  if (!set) return;
  const bool isBookmark = static_cast<std::size_t>(index) < set->Bookmarks.size();
  // Without bookmarks the entries are pages, so index 4 leads to the top of page 5.
  const CBookmark place = isBookmark ? set->Bookmarks[index] : CBookmark{0, index + 1, 0, 0, {}};
  frame_.PageView.State().ShowPagePosition(place.Page, place.Top, place.Height);
}

void CPrntNavWnd::ShowNavTab(Tab tab) {
  activeTab_ = tab;
  // A hidden list would keep the keyboard focus, so the frame takes it before the list may vanish.
  if (list_->HasFocus()) frame_.Window().SetFocus();
  list_->Show(tab == kBookmarks);
  Thumbnails.Window().Show(tab == kThumbnails);
  Window().Invalidate();
}

void CPrntNavWnd::OnSize() {
  // Two pixels stay free at the right and the bottom for the sunken edge that OnPaint draws there.
  const Rect content{0, TabHeight(), ClientRect().right - 2, ClientRect().bottom - 2};
  Thumbnails.Window().SetRect(content);
  list_->SetRect(content.ShrunkBy(2));
}

Rect CPrntNavWnd::GetTabRect(Tab tab) const {
  // A pane 220 pixels wide gets tabs from 8 to 108 and from 108 to 208. In a very narrow pane the
  // rects are empty, and OnPaint skips them.
  const std::int32_t width = (ClientRect().right - 20) / 2;
  return {8 + tab * width, 6, 8 + (tab + 1) * width, TabHeight()};
}

void CPrntNavWnd::OnPaint(DeviceContext& context, const Rect&) {
  const Rect client = ClientRect();
  const Rect strip{0, TabHeight() - kStrip, client.right, TabHeight()};
  FillSolidRect(context, client, COLOR_WINDOW);
  FillUiBackLight(context, {0, 0, client.right, strip.top});
  FillUiBack(context, strip);
  DrawEdge(context, strip, Edge::RaisedInner, BF_TOP | BF_BOTTOM);
  for (const Tab tab : {kBookmarks, kThumbnails}) {
    const Rect rect = GetTabRect(tab);
    if (rect.IsEmpty()) continue;
    if (tab == activeTab_) {
      // The active tab's face covers the upper edge of the strip, so the two look joined. It stops
      // one pixel short to spare the strip's lower edge, and must therefore be painted after the
      // strip.
      const Rect face{rect.left, rect.top, rect.right, rect.bottom - 1};
      FillUiBack(context, face);
      DrawFocusRect(context, face.ShrunkBy(4));
    }
    DrawEdge(context, {rect.left, rect.top, rect.right, strip.top}, Edge::RaisedInner,
             BF_LEFT | BF_TOP | BF_RIGHT);
    PaintCenteredText(context, GetLangString(kTabCaptions[tab]), rect);
  }
  DrawEdge(context, client, Edge::Sunken, BF_TOP | BF_RIGHT | BF_BOTTOM);
}

void CPrntNavWnd::OnMouseUp(const ZRReuse::MouseEvent& mouse) {
  for (const Tab tab : {kBookmarks, kThumbnails}) {
    if (mouse.Button == zrmbLeft && GetTabRect(tab).Contains(mouse.At)) ShowNavTab(tab);
  }
}

}  // namespace ZRPrint
