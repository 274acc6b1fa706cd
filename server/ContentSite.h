// The files that a client fetches before and while it signs in: the newest settings, all tables in one bundle with its
// manifest, and the announcement.
#pragma once

#include <optional>
#include <string>
#include <string_view>

class ContentSite {
public:
    ContentSite();

    /// The file at a path such as "/dev/android/v1.0.0/test/0/1/conf.txt"; nothing when there is none. The client signs
    /// in at the address by which it has asked.
    std::optional<std::string> Get(std::string_view path, std::string_view address) const;

private:
    std::string bundle, announcement;
};
