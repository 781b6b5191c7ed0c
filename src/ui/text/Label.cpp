#include "ui/text/Label.h"

#include "base/list/IDataSource.h"

namespace ui {

Ref<IStyleProvider>& Label::GlobalStyle() {
  struct Statics {
    Ref<IStyleProvider> style;
  };
  return Context::Of<Statics>().style;
}

void Label::Construct() {
  BitmapTextRenderer::Construct();
  fStyles.Add(GlobalStyle());
}

void Label::InitBind() { DataSource()->AddBindTarget(RefTo(this), "Text"); }

}  // namespace ui
