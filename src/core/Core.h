// The components of this folder that layouts and scenes may use.
#pragma once

/// Makes them known; once, before the first layout is read.
void RegisterCore();
