// The components and elements that layouts are written with.
#pragma once

/// Makes them known; once, before the first layout is read.
void RegisterToolkit();
