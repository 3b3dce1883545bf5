#pragma once

namespace ostrel {

class SavedataTeam;

// Asks for every save of the team that only the cloud has: its custom bundles, then its kits. Nobody waits for them.
void DownloadAllTeamPreviews(const SavedataTeam& team);

}  // namespace ostrel
