#include "ui/popup/Dialog.h"

namespace ui {

Ref<Form> Dialog::Show(const Question& question, Answer onResult, const std::string& helperId) {
  const Ref<Dialog> dialog = Make<Dialog>(question);
  dialog->OnResult = std::move(onResult);
  const Ref<Form> form = dialog->ShowAsFormModal(question.Title, true, helperId, false);
  form->OnClose = [weak = Weak<Dialog>(dialog)](Popup&) {
    const Ref<Dialog> closed = weak.lock();
    if (closed->OnResult) closed->OnResult(*closed, closed->Result);
  };
  return form;
}

void Dialog::Initialize() {
  const Ref<Label> text = Make<Label>(fQuestion.Text);
  text->NamesList().Add(TEXT);
  addChild(text);
  fButtonGroup = Make<LayoutGroup>();
  fButtonGroup->NamesList().Add(BUTTON_GROUP);
  addChild(fButtonGroup);
  AddButton(fQuestion.Ok, OK_BUTTON, true);
  AddButton(fQuestion.Cancel, CANCEL_BUTTON, false);
}

void Dialog::AddButton(const std::optional<std::string>& caption, Literal name, bool result) {
  if (!caption) return;
  const Ref<Button> button = Make<Button>(*caption, name);
  button->SetHelperId(name);
  Keep(button->OnRelease.add([this, result] {
    Result = result;
    Close();
  }));
  fButtonGroup->addChild(button);
}

}  // namespace ui
