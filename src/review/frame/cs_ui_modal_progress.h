#pragma once
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/shape.h"
#include "review/frame/progress_steps.h"
#include "review/frame/review_overlay.h"

namespace ostrel {

class SavedataBase;

class CSUIStatusLabelProgress : public engine::Component {
public:
    void Setup(const ProgressStep& step, bool isLast);

private:
    UI_PARTS(engine::Label, label);
    UI_PARTS(engine::Shape, disc);
    UI_PARTS(engine::Icon, mark);
    UI_PARTS(engine::Object, selectionOutline, nextArrow);
};

// The steps of the workflow of a kit or custom bundle, and where it stands.
class CSUIModalProgress : public ReviewOverlay {
public:
    void Setup(const SavedataBase& save);

private:
    UI_PARTS(engine::Object, steps);
    UI_PARTS(engine::Template, step);
};

}  // namespace ostrel
