// The engine's forms and its progress window as real windows.
#include <gmock/gmock.h>

#include <QCheckBox>
#include <QComboBox>
#include <QDialog>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QRadioButton>
#include <QWindow>
#include <thread>

#include "Reuse/Window/UserInterface.h"
#include "define/Export/ExportFormats.h"
#include "define/Report/CZRReport.h"
#include "support/print_server.h"
#include "support/temporary_folder.h"
#include "ui/on_screen.h"
#include "user_texts.h"

using namespace ZRDefine;

namespace {

// Drives the engine's forms from inside: a test gives WhenShown a function, then makes the call
// that opens the form and returns only when it closes. The function fills the fields, found by
// their numeric object names, and closes the form; the test then checks the call's answer and what
// reached the option or the printer. WhenShown must therefore come before the opening call, and a
// form opened from another form needs its own WhenShown inside the outer function. The progress
// window has no such function and is looked up among the top-level windows.
class Dialogs : public OnScreen {
 protected:
  Dialogs() { ZRReuse::CurrentUserInterface(); }  // makes the application

  // Sends the key straight to the widget, whether or not it has the focus. sendEvent returns after
  // the event was handled, so a caller can look at the dialog's state at once.
  static void Press(QWidget& widget, Qt::Key key) {
    QKeyEvent event(QEvent::KeyPress, key, {});
    QApplication::sendEvent(&widget, &event);
  }
  // Gives null when there is no such window, which the tests use to check that it has gone. It
  // searches anew each time, so no pointer outlives the window.
  static QWidget* Progress() {
    for (QWidget* window : QApplication::topLevelWidgets()) {
      if (window->objectName() == "progress") return window;
    }
    return nullptr;
  }

  // Declared before the report, so it is destroyed after it.
  const TemporaryFolder folder;
  const platform::ComPtr<CZRReport> report = CZRReport::Create();
};

// No text is cut, and Tab leads downwards, or up into the next column.
void ExpectGoodLayout(QDialog& dialog) {
  // Only labels and check boxes are measured: narrower than their size hint, they could not show
  // their whole text.
  for (const QWidget* widget : dialog.findChildren<QWidget*>()) {
    if (!qobject_cast<const QLabel*>(widget) && !qobject_cast<const QCheckBox*>(widget)) continue;
    EXPECT_GE(widget->width(), widget->sizeHint().width()) << widget->objectName().toStdString();
  }
  // An empty QRect has its top at 0 and its right at -1, so the first field passes the check
  // below.
  QRect last;
  // The focus chain is a ring, so the walk ends when it is back at the dialog.
  for (QWidget* next = dialog.nextInFocusChain(); next != &dialog;
       next = next->nextInFocusChain()) {
    // Widgets without a number for a name are not fields of the form, and those that take no focus
    // are not reached with Tab.
    if (next->objectName().toInt() == 0 || next->focusPolicy() == Qt::NoFocus) continue;
    const QRect place(next->mapTo(&dialog, QPoint()), next->size());
    // A field in the same row or lower passes by its bottom edge. One further up must begin right
    // of the last: after a field with top 40 and right edge 100, one with bottom 30 passes at left
    // 120 but not at 50.
    EXPECT_TRUE(place.bottom() > last.top() || place.left() > last.right())
        << next->objectName().toStdString();
    last = place;
  }
}

TEST_F(Dialogs, EveryExportDialogStoresOnEnterAndNotOnEscape) {
  for (const ExportFormat& format : ExportFormats()) {
    CZRExportOption& option = *report->PrepareExport(format.Type);
    const std::u16string file = (folder.path / "a.b").u16string();
    // Escape comes first, while the option is still untouched. After Enter the stored name and
    // mail flag would remain, and the checks for a cancelled dialog would fail.
    for (const bool accepts : {false, true}) {
      WhenShown<QDialog>([&](QDialog& dialog) {
        ExpectGoodLayout(dialog);
        Item<QLineEdit>(dialog, 221).setText(QString::fromStdU16String(file));
        Item<QCheckBox>(dialog, 259).click();
        Screenshot(dialog, QString("export-%1").arg(format.Type));
        Press(Item<QLineEdit>(dialog, 221), accepts ? Qt::Key_Return : Qt::Key_Escape);
      });
      EXPECT_EQ(option.ShowOptionDlg(), accepts) << format.Type;
      EXPECT_EQ(option.FileName.str(), accepts ? file : u"");
      EXPECT_EQ(option.MailExportFile, accepts);
    }
  }
}

TEST_F(Dialogs, ListsEditsAndTheMailDialogReachTheOption) {
  auto& option = static_cast<CZRE2CSVOption&>(*report->PrepareExport(zretCSV));
  option.FileName = (folder.path / "a").u16string();
  WhenShown<QDialog>([](QDialog& dialog) {
    // Two characters go in, but the option holds a single one, which must be ';'.
    Item<QLineEdit>(dialog, 219).setText(";;");
    Item<QComboBox>(dialog, 20209).setCurrentText("UTF-8");
    // Set before the click on 260, which opens the mail form and comes back only when that form
    // has closed.
    WhenShown<QDialog>([](QDialog& mail) {
      ExpectGoodLayout(mail);
      Item<QLineEdit>(mail, 257).setText("li@example.org");
      Item<QPlainTextEdit>(mail, 214).setPlainText("a\nb");
      Screenshot(mail, "mail");
      Item<QPushButton>(mail, 1).click();
    });
    Item<QPushButton>(dialog, 260).click();
    Item<QPushButton>(dialog, 1).click();
  });
  ASSERT_TRUE(option.ShowOptionDlg());
  EXPECT_EQ(option.DelimiterChar, ';');
  EXPECT_EQ(option.TextEncode, zrtemUTF8);
  EXPECT_EQ(option.MailTo.str(), u"li@example.org");
  EXPECT_EQ(option.MailText.str(), u"a\nb");
}

TEST_F(Dialogs, ThePrintDialogAndItsPropertiesReachThePrinter) {
  const PrintServer printServer;
  CZRPrinter& printer = *report->Printer;
  WhenShown<QDialog>([](QDialog& dialog) {
    ExpectGoodLayout(dialog);
    Item<QRadioButton>(dialog, 1057).click();
    // Choosing the range of pages must move the focus to its field. The text is then inserted into
    // whatever has the focus, as a person's typing would be.
    ASSERT_EQ(dialog.focusWidget()->objectName(), "219");
    static_cast<QLineEdit*>(dialog.focusWidget())->insert("1,3");
    Screenshot(dialog, "print");
    WhenShown<QDialog>([](QDialog& properties) {
      ExpectGoodLayout(properties);
      Item<QComboBox>(properties, 1140).setCurrentIndex(1);
      Screenshot(properties, "printer-properties");
      Item<QPushButton>(properties, 1).click();
    });
    // The properties are set before another printer is chosen, and the duplex mode is still
    // expected afterwards.
    Item<QPushButton>(dialog, 1025).click();
    Item<QComboBox>(dialog, 1139).setCurrentText("PDF");
    Item<QComboBox>(dialog, 222).setCurrentText("A3");
    Item<QCheckBox>(dialog, 1041).click();
    Screenshot(dialog, "print-to-file");
    Press(Item<QLineEdit>(dialog, 219), Qt::Key_Return);
  });
  ASSERT_TRUE(printer.PrintDialog());
  EXPECT_EQ(printer.PrinterName(), u"PDF");
  EXPECT_EQ(printer.SelectionPrintPages.str(), u"1,3");
  EXPECT_EQ(printer.SheetPaperSize, zrpkA3);
  EXPECT_EQ(printer.Duplex(), zrdkVertical);
  EXPECT_FALSE(printer.Collate());
}

// Desktops where Enter presses buttons would open the list or turn the box over instead.
TEST_F(Dialogs, EnterAcceptsWhicheverFieldHasTheFocus) {
  const PrintServer printServer;
  for (const int field : {1139, 1056, 1041, 1154}) {  // a list, a choice, a box and a number
    WhenShown<QDialog>([=](QDialog& dialog) {
      Press(Item<QWidget>(dialog, field), Qt::Key_Return);
      // If Enter did not close the form, this does, so that PrintDialog returns false and the test
      // fails instead of waiting forever.
      if (dialog.isVisible()) dialog.reject();
    });
    EXPECT_TRUE(report->Printer->PrintDialog()) << field;
  }
}

TEST_F(Dialogs, ThePageSetupShowsWhatThePrinterSetupChanged) {
  const PrintServer printServer;
  report->PrintAsDesignPaper = 0;
  WhenShown<QDialog>([](QDialog& dialog) {
    ExpectGoodLayout(dialog);
    Screenshot(dialog, "page-setup");
    WhenShown<QDialog>([](QDialog& setup) {
      ExpectGoodLayout(setup);
      Item<QRadioButton>(setup, 1057).click();
      Screenshot(setup, "printer-setup");
      Item<QPushButton>(setup, 1).click();
    });
    // The click returns after the printer setup has closed, so the next checks see whether the
    // page setup, still open, took over the change.
    Item<QPushButton>(dialog, 3).click();
    EXPECT_TRUE(Item<QRadioButton>(dialog, 220).isChecked());
    EXPECT_EQ(Item<QLineEdit>(dialog, 222).text(), "29.70");
    Item<QLineEdit>(dialog, 215).setText("1.5");
    Press(Item<QLineEdit>(dialog, 215), Qt::Key_Return);
  });
  ASSERT_TRUE(report->Printer->PageSetupDialog());
  EXPECT_EQ(report->Printer->TopMargin, 1.5);
}

TEST_F(Dialogs, ACommaPartsTheDecimalsOfALengthAndTheThousandsOfAWholeNumber) {
  // Puts the pieces in one after another with insert, which validates each result and leaves the
  // field as it was if it is refused; setText would bypass the validator. Returns what the field
  // then shows.
  const auto edit = [](QDialog& dialog, int id, std::initializer_list<const char*> inputs) {
    auto& field = Item<QLineEdit>(dialog, id);
    field.clear();
    for (const char* input : inputs) field.insert(input);  // as typing and pasting do
    return field.text().toStdString();
  };
  const PrintServer printServer;
  WhenShown<QDialog>([&](QDialog& dialog) {
    // The letter is refused and the comma becomes a point, so the field goes from "0" through "0."
    // to "0.5".
    EXPECT_EQ(edit(dialog, 252, {"x", "0", ",", "5"}), "0.5");
    EXPECT_EQ(edit(dialog, 253, {"-1,25"}), "-1.25");
    // In a whole number both marks are dropped, which leaves the digits 1, 0 and 0.
    EXPECT_EQ(edit(dialog, 1154, {"1", ",", "0", ".", "0"}), "100");
    Item<QPushButton>(dialog, 1).click();
  });
  ASSERT_TRUE(report->Printer->PrintDialog());
  EXPECT_EQ(report->Printer->PrintOffsetX, 0.5);
  EXPECT_EQ(report->Printer->PrintOffsetY, -1.25);

  WhenShown<QDialog>([&](QDialog& dialog) {
    for (const int margin : {215, 216, 217, 218}) {
      // The second mark is dropped, since "2." already has its point.
      EXPECT_EQ(edit(dialog, margin, {"2", ".", ",", "5"}), "2.5") << "one point is enough";
    }
    Item<QPushButton>(dialog, 1).click();
  });
  ASSERT_TRUE(report->Printer->PageSetupDialog());
  EXPECT_EQ(report->Printer->LeftMargin, 2.5);

  auto& workbook = static_cast<CZRE2XLSOption&>(*report->PrepareExport(zretXLS));
  workbook.FileName = (folder.path / "a").u16string();
  for (const char* rows : {"10,000", "10.000"}) {
    WhenShown<QDialog>([&](QDialog& dialog) {
      EXPECT_EQ(edit(dialog, 222, {rows}), "10000");
      Item<QPushButton>(dialog, 1).click();
    });
    ASSERT_TRUE(workbook.ShowOptionDlg());
    // Puts the value back to 0, so that the second round cannot pass with the number left by the
    // first.
    EXPECT_EQ(std::exchange(workbook.NewSheetRows, 0), 10000);
  }
}

TEST_F(Dialogs, TheAboutBoxNamesTheBuild) {
  QString text;
  WhenShown<QDialog>([&](QDialog& dialog) {
    ExpectGoodLayout(dialog);
    Screenshot(dialog, "about");
    // The text is copied while the form is open, as the check comes after About() has returned.
    text = Item<QLabel>(dialog, 297).text();
    dialog.close();
  });
  report->About();
  EXPECT_THAT(text.toStdString(), testing::HasSubstr("[Build:6.0.0.1 - 2"));
}

TEST_F(Dialogs, ProgressAppearsMovesAndGoesWithoutAnEventLoop) {
  // Showing and hiding in quick succession must not leave a window behind in any round.
  for (int turn = 0; turn < 20; ++turn) {
    report->SetShowProgressUI(true);
    report->SetProgressText(TextId::MakingPages);
    report->SetShowProgressUI(false);
    ASSERT_FALSE(Progress());
  }
  report->SetShowProgressUI(true);
  report->SetProgressText(TextId::FetchingRecords);
  ASSERT_TRUE(Progress());
  // The test runs no event loop between showing the window and this check, so the report's own
  // calls must have brought it onto the screen.
  EXPECT_TRUE(Progress()->windowHandle()->isExposed());
  EXPECT_EQ(Item<QLabel>(*Progress(), 1003).text(), "正在获取报表记录集数据...");

  const int before = Item<QProgressBar>(*Progress(), 1001).value();
  // After this pause a thousand records are posted, yet the bar is expected to move by exactly one
  // step: it must not advance with every record.
  std::this_thread::sleep_for(std::chrono::milliseconds(510));
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"a", zrftInteger);
  report->PrepareLoadData();
  for (int i = 0; i < 1000; ++i) {
    records.Append();
    records.Post();
  }
  EXPECT_EQ(Item<QProgressBar>(*Progress(), 1001).value(), before + 1);
  Screenshot(*Progress(), "progress");

  // The window was never switched off here; the end of the export must take it away.
  EXPECT_TRUE(report->ExportDirect(zretPDF, (folder.path / "a").u16string(), false, false));
  EXPECT_FALSE(Progress());
}

}  // namespace
