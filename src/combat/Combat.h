#pragma once

/// Makes the components of this folder known to templates, and to those who add them by name.
void RegisterCombat();
