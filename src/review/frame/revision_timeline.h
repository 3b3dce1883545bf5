#pragma once
#include <memory>
#include <string>

#include "engine/core/event.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/shape.h"
#include "foundation/enums.h"
#include "review/frame/review_overlay.h"

namespace ostrel {

struct RevisionData;
struct RevisionHistoryEntry;
class SavedataBase;

// One row of the timeline. A revision that only the cloud has is downloaded first, and can be viewed then.
class RevisionInfo : public engine::Component {
public:
    using Save = std::shared_ptr<SavedataBase>;
    engine::Event<const Save&> onView;

    void Compile(const RevisionHistoryEntry& entry, const RevisionData& line, std::string teamID,
                 Enums::CloudSaveType type);
    void Compile(const SavedataBase& openSave);

    void OnWake() override;

private:
    Save FindRevision() const;
    void ShowLabel(const std::string& creationDate, const std::string& name, const SavedataBase* save);
    void SetSyncIconStatus();
    void OnMainButtonPressed();
    void Download();

    UI_PARTS(engine::Label, labelText);
    UI_PARTS(engine::Shape, statusIcon);
    UI_PARTS(engine::Button, mainButton);
    UI_PARTS(engine::Object, arrow, syncingIcon, syncErrorIcon);

    std::string revisionSaveID, ownerTeamID;
    Enums::CloudSaveType m_type = Enums::CloudSaveType::KIT;
    engine::RoutineHandle m_nextLook;
};

// The earlier revisions of a kit or custom bundle, oldest first, and the save itself.
class RevisionTimeline : public ReviewOverlay {
public:
    engine::Event<const RevisionInfo::Save&> onView;  // it has closed by then

    void Setup(const RevisionInfo::Save& save);

private:
    RevisionInfo& AddRow();

    UI_PARTS(engine::ScrollView, revisionsContainer);
    UI_PARTS(engine::Object, window);
    UI_PARTS(engine::Template, revision);
};

}  // namespace ostrel
