/*
 * Records which addresses pass the check of their scheme, whatever its case, and how a mail's text
 * is escaped.
 */
#include "platform/Browser.h"

#include <gtest/gtest.h>

namespace {

TEST(Browser, opensPagesAppsAndMailsOnly) {
    Browser::recordOnly();
    for (const char* url : {"https://example.com/a?b=c", "file:///etc/passwd", "--help", "",
                            "HTTP://example.com", "market://details?id=a"})
        Browser::open(url);
    // A bare & would start another field of the mail address, so it becomes %26.
    Browser::writeMail("help@example.com", "a&b 体");
    EXPECT_EQ(
        Browser::recorded(),
        (std::vector<std::string>{"https://example.com/a?b=c", "HTTP://example.com", "market://details?id=a",
                                  "mailto:help@example.com?body=a%26b%20%E4%BD%93"}));
}

}  // namespace
