#pragma once
#include "engine/core/geometry.h"
