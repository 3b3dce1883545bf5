#pragma once
#include <string>
#include <vector>

#include "accounts/users/services.h"

namespace ostrel {

class OstrelSavedata;

// The saves that could not be synchronised, by kind, for the dialog that offers to try again.
std::string DescribeFailures(const std::vector<IUserSync::FailedOperation>& operations, const OstrelSavedata& store);

}  // namespace ostrel
