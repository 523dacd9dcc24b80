#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Work for the DTM's request worker. Each kind reads the fields named beside it.
struct CommandRequest
{
    enum class Kind
    {
        Upload,      // invokeId
        Download,    // invokeId
        EditSession, // uiKind, action, data, key
        Print,
        StartMethod, // data, uiId
        StartOptimization,
        StopOptimization,
        CloseConnection,
        PublishDataSet,
        NotifyDependents // uiKind
    };

    Kind kind;
    std::string invokeId;
    std::int32_t uiKind = 0;
    std::int32_t action = 0;
    std::string data;
    std::string uiId;
    std::string key;

    // Whether it asks for this action of an edit session, and for this key if one is given.
    bool IsEditSession(std::int32_t otherAction, std::optional<std::string_view> otherKey = {}) const
    {
        return kind == Kind::EditSession && action == otherAction && (!otherKey || key == *otherKey);
    }
};
