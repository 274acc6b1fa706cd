#include "Rules.h"

namespace {

GCActivePointStatusResult ActivePointStatus(Player&, const CGActivePointStatusRequest&) { return {"|"}; }

const Rules rules{ActivePointStatus};

}  // namespace
