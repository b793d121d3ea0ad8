// What the option dialogs of all exports have in common: the file's name with its browse button,
// and the mail values. A dialog changes its option only when the user accepts it.
#pragma once

#include "Reuse/Window/Form.h"
#include "define/Export/ExportOptions.h"

namespace ZRDefine {

class CE2BaseOptionDlg : public ZRReuse::Form {
 public:
  bool Run();  // true when the user has accepted the dialog

 protected:
  CE2BaseOptionDlg(CZRExportOption& option, std::uint32_t titleId);

  // The rows with the file's name and the mail switch, which a derived class places in its content.
  ZRReuse::FormItem FileRows();
  std::u16string& FileName();
  // Replaces the extension of the shown name, or adds one, to fit the chosen type of file.
  void RenewExtension();

  virtual FileTextIds GetFileTextResID() { return option_.FileTexts(); }
  virtual void EnableControls() {}
  // Tells the user what is wrong with the values and answers false.
  virtual bool ValidateOptions() { return true; }
  // Stores the values that no item is bound to.
  virtual void ControlsToOptions() {}

  // Tells the user why the dialog stays open, and puts the keyboard on that item. Answers false.
  bool Refuse(std::uint32_t messageId, std::int32_t itemId);

  void OnCommand(std::int32_t id) override;

 private:
  bool OnOK() final;
  bool ValidateFileName();
  std::u16string WithExtension(std::u16string name);
  std::u16string Normalized(std::u16string name);
  void Browse();

  CZRExportOption& option_;
  platform::Text mailTo_, mailSubject_, mailText_;
};

}  // namespace ZRDefine
