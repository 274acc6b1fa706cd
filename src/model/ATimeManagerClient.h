// The server's clock as the rules read it, and moments to count from.
#pragma once

#include <cstdint>
#include <ctime>
#include <map>

enum class ETimeType { OnlineTime, WorldBossColdTime };

/// The time on the player's wall, whatever the server says.
class ATimeManager {
public:
    virtual ~ATimeManager() = default;
    virtual std::tm Now() const;
};

class ATimeManagerClient {
public:
    /// Now, in seconds since 1970; the player's own clock until the server has told its time.
    static std::int64_t TotalSeconds();
    /// The same with its date.
    static std::tm Now();

    void OnRememberTime(ETimeType eTimeType);
    /// Seconds since that moment; 0 when it never came.
    int OnCheckTime(ETimeType eTimeType) const;
    void OnClear();

private:
    std::map<ETimeType, std::int64_t> dTimes;
};
