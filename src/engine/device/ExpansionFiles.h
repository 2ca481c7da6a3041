#pragma once

#include <string>

namespace engine {

// The part of the content that some stores hand out apart from the program. On a desktop all of it lies beside the program.
class ExpansionFiles {
public:
    static std::string storage();                               // where they are kept; empty when there is no such place
    static std::string FindMain(const std::string& p_storage);  // empty until it is there
    static void Fetch() {}                                      // begins to download what is missing: here, nothing ever is
};

}  // namespace engine
