#pragma once
#include <map>

#include "savedata/savedata_team.h"

// What the developer tools do to a team, a kit or a custom bundle, whatever the rules say.
namespace ostrel {

using AnySave = std::shared_ptr<SavedataBase>;

void ForceCloudSync(const AnySave& save, bool highPriority);  // of a team: its saves, not itself

// Takes saves out of the synchronisation and back in, in memory only. A team takes its saves with it.
class CloudSyncSwitch {
public:
    void Disable(const AnySave& save);
    // Only what is known to be as the cloud has it counts as synchronised again; the rest is sent.
    void Enable(const AnySave& save);

private:
    // Digests of the saves that were synchronised when they were taken out, by ID. A fingerprint cannot tell: it also
    // covers the one before it, so a new one never equals the last.
    std::map<std::string, std::string> m_unedited;
};

bool IsOpenAnywhere(const AnySave& save);  // in an editor, a review or an export; of a team: any of its saves
void DeleteEverywhere(const AnySave& save);
void DeleteOnThisDevice(const AnySave& save);
void ShowInExplorer(const AnySave& save);

}  // namespace ostrel
