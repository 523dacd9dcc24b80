#pragma once

#include <string>
#include <string_view>

// A DTM's documentation as a web page to read and print. Throws when the text is no FDT documentation.
std::string MakeDocumentationPage(std::string_view documentation);
