// What came of a call to a database.
#pragma once

#include <string>
#include <utility>

class WTSqliteStatus {
public:
    static constexpr int NOT_SET = 0, SUCCESS = 1, OPEN_FAILED = 4, REFUSED = 5, EMPTY_QUERY = 6, SELECT_FAILED = 8, INVALID_DATA = 9;

    int getCode() const { return code_; }
    void setCode(int code) { code_ = code; }
    bool isSuccess() const { return code_ == SUCCESS; }
    // Of the last statement that the database refused.
    const std::string& getMessage() const { return message_; }
    void refuse(std::string message) {
        code_ = REFUSED;
        message_ = std::move(message);
    }

private:
    int code_ = NOT_SET;
    std::string message_;
};
