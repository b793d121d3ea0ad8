/*
 * Builds the whole dialog in its constructor: the message, the address in a read-only box and
 * three buttons. Copying and opening leave the dialog on the screen, and Ok or Enter closes it.
 */
#include "ui/RequestFailureDialog.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QGridLayout>
#include <QGuiApplication>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QStyle>
#include <QUrl>

#include "ui/texts.h"
#include "user_texts.h"

RequestFailureDialog::RequestFailureDialog(const QString& text, const QString& address,
                                           QWidget* parent)
    : QDialog(parent) {
  setWindowTitle(LanguageText(TextId::RequestFailedTitle));
  auto* icon = new QLabel;
  icon->setPixmap(style()->standardIcon(QStyle::SP_MessageBoxCritical).pixmap(32, 32));
  auto* message = new QLabel(text);
  // Markup in the message, such as "<b>", shows as it stands.
  message->setTextFormat(Qt::PlainText);
  message->setWordWrap(true);
  auto* edit = new QLineEdit(address);
  edit->setReadOnly(true);
  auto* copy = new QPushButton(LanguageText(TextId::CopyUrl));
  auto* open = new QPushButton(LanguageText(TextId::OpenUrl).trimmed());
  auto* close = new QPushButton(LanguageText(TextId::Ok));
  close->setDefault(true);

  // Other kinds of address could start programs.
  const QUrl url(address);
  copy->setEnabled(!address.isEmpty());
  open->setEnabled(url.scheme() == "http" || url.scheme() == "https");
  connect(copy, &QPushButton::clicked, [edit] {
    // The selection shows the user what was copied.
    edit->selectAll();
    QGuiApplication::clipboard()->setText(edit->text());
  });
  // The address is captured by value, since the local one is gone by the time of a click.
  connect(open, &QPushButton::clicked, [url] { QDesktopServices::openUrl(url); });
  connect(close, &QPushButton::clicked, this, &QDialog::accept);

  auto* buttons = new QHBoxLayout;
  buttons->addStretch();
  for (QPushButton* button : {copy, open, close}) buttons->addWidget(button);
  // The layout makes the dialog the parent of the widgets in it, which then deletes them.
  auto* grid = new QGridLayout(this);
  grid->setColumnMinimumWidth(2, 360);
  grid->addWidget(icon, 0, 0, Qt::AlignTop);
  grid->addWidget(new QLabel(LanguageText(TextId::RequestMessage)), 0, 1, Qt::AlignTop);
  grid->addWidget(message, 0, 2);
  grid->addWidget(edit, 1, 1, 1, 2);
  grid->addLayout(buttons, 2, 1, 1, 2);
}
