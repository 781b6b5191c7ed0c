// Fields to type in, in each of their states. What is typed in the first one appears beside it, Enter empties
// it.
#include "platform/display/Quad.h"
#include "tests/scenes/Scene.h"
#include "tests/scenes/plain/PlainTheme.h"
#include "ui/text/Label.h"
#include "ui/text/NativeTextEditor.h"
#include "ui/text/TextInput.h"

using namespace ui;

static Ref<TextInput> Field(Sprite& root, const std::string& id, const std::string& text, double y) {
  const Ref<TextInput> field = Add(root, Make<TextInput>(), {20, y, 260, 30});
  field->SetHelperId(id);
  field->SetText(text);
  return field;
}

SCENE(typing) {
  PlainTheme::Start();
  root.addChild(Make<platform::Quad>(4000, 4000, 0x3B7A57));

  const Ref<TextInput> search = Field(root, "search", "", 20);
  const Ref<Label> echo = Add(root, Make<Label>("…"), {300, 27});
  echo->SetHelperId("echo");
  search->Keep(search->OnChange.add([echo](ITextEditor& field) { echo->SetText(field.Text()); }));
  search->Keep(search->OnEnter.add([](ITextEditor& field) { field.SetText(""); }));

  Field(root, "name", "Маруся, Ήλιος, Peña", 65);
  Field(root, "long", "A text that is longer than the field in which it was written", 110);
  Field(root, "disabled", "disabled", 155)->SetIsEnabled(false);
  Field(root, "password", "secret", 200)
      ->TextEditorProperties()
      ->Set(&NativeTextEditor::SetDisplayAsPassword, true);
  const Ref<TextInput> age = Field(root, "digits", "12", 245);
  age->TextEditorProperties()->Set(&NativeTextEditor::SetRestrict, "0-9");
  age->TextEditorProperties()->Set(&NativeTextEditor::SetMaxChars, 3);
  age->TextEditorProperties()->Set(&NativeTextEditor::SetTextAlign, "center");
}
