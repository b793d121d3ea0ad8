// The base of the option dialogs of all exports. It has the file's name with its browse button, and
// the mail values. A dialog changes its option only when the user accepts it; the one exception is
// the type of a picture file.
#pragma once

#include "Reuse/Window/Form.h"
#include "define/Export/ExportOptions.h"

namespace ZRDefine {

class CE2BaseOptionDlg : public ZRReuse::Form {
 public:
  // Shows the dialog, and answers whether the user has accepted it.
  bool Run();

 protected:
  CE2BaseOptionDlg(CZRExportOption& option, TextId title);

  // Makes the rows with the file's name and the mail switch, which a derived class places.
  ZRReuse::FormItem FileRows();
  std::u16string& FileName();
  // Replaces the extension of the shown name, or adds one, to fit the chosen type of file.
  void RenewExtension();

  virtual FileTextIds GetFileTextResID() { return option_.FileTexts(); }
  // It is asked while the option has the typed name.
  virtual bool MakesSeveralFiles() { return false; }
  virtual void EnableControls() {}
  // If a value is wrong, it tells the user and answers false.
  virtual bool ValidateOptions() { return true; }
  // Stores the values that no item is bound to.
  virtual void ControlsToOptions() {}

  // Tells the user why the dialog stays open, and puts the keyboard on that item. Answers false.
  bool Refuse(TextId message, std::int32_t itemId);

  void OnCommand(std::int32_t id) override;

 private:
  bool OnOK() final;
  bool ValidateFileName();
  // Answers the first file that the export will replace.
  std::optional<std::u16string> FindOldFile();
  std::u16string WithExtension(std::u16string name);
  std::u16string WithFolderAndExtension(std::u16string name);
  void Browse();

  CZRExportOption& option_;
  bool isPathPicked_ = false;
  platform::Text mailTo_, mailSubject_, mailText_;
};

}  // namespace ZRDefine
