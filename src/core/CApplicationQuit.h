// The end of the application, for those who must know.
#pragma once

class CApplicationQuit {
public:
    /// From now on the event bus hands nothing out any more.
    static inline bool bQuited = false;
};
