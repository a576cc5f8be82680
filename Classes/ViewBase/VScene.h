#pragma once

#include <string>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/ViewBase/View.h"

// A full-screen page. A change that is asked for while one page gives way to another waits for its turn. Two
// kinds are dropped: that of a second tap, and that of a page which is being cleared away, or of its dialogs.
// The last pages are kept for a while, and with them their pictures.
class VScene : public View {
public:
    // In place of the running page.
    void runScene(const JsonValue& parameters = View::JSON_NULL);
    // The same for a change that the system needs, such as a new login: it is never dropped, and those that
    // wait are forgotten.
    void runSceneSurely(const JsonValue& parameters = View::JSON_NULL);
    // Over the running page, which comes back with popScene().
    void pushScene(const JsonValue& parameters = View::JSON_NULL, bool fade = false);
    // Only the page on top goes.
    void popScene();
    void fadeAndPop();  // Nothing can be touched meanwhile.
    // Should it turn out to be shut, or the server not answer, the city opens.
    void leaveBy(const WayBack& way);
    // What the page was given with runPage(); empty: its usual way.
    const WayBack& wayBack() const { return m_wayBack; }
    void setWayBack(WayBack way) { m_wayBack = std::move(way); }
    bool isPushed() const { return m_pushed; }
    // Below the line of titles; else they pass along the stage's upper edge.
    virtual bool hasRoomForNotices() const { return true; }

    void shakeScreen();

    // Lets go of all kept pages and of pictures that nobody shows.
    static void removeUnusedCache();
    static void dropKeptPages();
    // The page that runs, as the kind that is wanted; null when another does.
    template <class Page = VScene>
    static Page* running() {
        return dynamic_cast<Page*>(top());
    }
    static bool isTransiting();

    void onEnter() override;
    void onEnterFinished() override;

protected:
    explicit VScene(std::string name = {}, bool isKept = true) : m_name(std::move(name)), m_isKept(isKept) {}
    // Starts whenever the page has come to the front; without any, what plays goes on.
    virtual std::string music() const { return {}; }
    virtual void onSceneWillBeReplaced() {}
    virtual void onSceneWillBePushed() {}

private:
    static VScene* top();
    Ref<Node> wrap(const JsonValue& parameters);
    void replaceTop(const JsonValue& parameters);
    void coverTop(const JsonValue& parameters, bool fade);

    std::string m_name;  // Kept under this name until another page of that name comes.
    bool m_isKept;
    bool m_pushed = false;
    WayBack m_wayBack;
};
