// Told how the fetching of a farm's records ended.
#pragma once

class PLFarmStatsHandlerDelegate {
public:
    virtual ~PLFarmStatsHandlerDelegate() = default;
    virtual void plStatsHandleRequestSucess() = 0;
    virtual void plStatsHandleRequestFailure() = 0;
};
