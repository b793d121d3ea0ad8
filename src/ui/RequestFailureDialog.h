#pragma once

#include <QDialog>

// Tells of a request that failed and lets the user copy its address or open it in a browser.
class RequestFailureDialog : public QDialog {
 public:
  RequestFailureDialog(const QString& text, const QString& address, QWidget* parent);
};
