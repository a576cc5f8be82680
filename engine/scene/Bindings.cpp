#include "engine/scene/Bindings.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Timelines.h"

std::function<void(const std::string& sound)> Binding::onPress;

std::vector<RegisteredView>& RegisteredView::all() {
    // Made on first use, so that static initialisers elsewhere can use the list in whatever order
    // they run.
    static std::vector<RegisteredView> views;
    return views;
}

namespace {

class BoundOwner : public SceneOwner {
public:
    BoundOwner(Node& view, const std::vector<Binding>& rows, Ref<Timelines>* timelines)
        : m_view(view), m_rows(rows), m_found(rows.size()), m_timelines(timelines) {}

    bool assignMember(std::string_view name, Node& node) override {
        const int row = find(name, false);
        if (row < 0) return false;
        if (m_rows[row].assign(m_view, &node)) return true;
        logWarning("%s: the member %.*s is no %s", m_view.notes().className.c_str(),
                   static_cast<int>(name.size()), name.data(), m_rows[row].kind);
        m_found[row] = false;
        return true;
    }

    bool findHandler(std::string_view name, std::function<void(Node&)>& handler) override {
        const int row = find(name, true);
        if (row < 0) return false;
        handler = [view = Weak<Node>(&m_view), handle = m_rows[row].handle, isSilent = m_rows[row].isSilent,
                   sound = m_rows[row].sound](Node& sender) {
            // Holds the view while its handler runs, which may close it; for a view already gone
            // the press does nothing.
            const Ref<Node> keep = view.get();
            if (!keep) return;
            if (!isSilent && Binding::onPress) Binding::onPress(sound);
            handle(*keep, sender);
        };
        return true;
    }

    void reportMissing(std::string_view file) override {
        for (std::size_t i = 0; i < m_rows.size(); ++i) {
            const Binding& row = m_rows[i];
            if (m_found[i] || row.isOptional) continue;
            if (row.handle) {
                reportMissingNode(file, "item", "-", row.name, "-");
            } else {
                reportMissingNode(file, row.kind, row.name, "-", "-");
                standInFor(row);
            }
        }
    }

    void setTimelines(Ref<Timelines> timelines) override {
        if (m_timelines) *m_timelines = timelines;
    }

private:
    // Out of sight, so that the view can go on with what it has.
    void standInFor(const Binding& row) {
        if (!m_hidden) {
            m_hidden = make<Node>();
            m_hidden->setVisible(false);
            m_view.addChild(m_hidden);
        }
        for (const std::string& kind : {classNameOf(*row.type), std::string(row.kind)}) {
            const Ref<Node> node = SceneFile::makeKind(kind);
            if (!node || !row.assign(m_view, node)) continue;
            m_hidden->addChild(node);
            return;
        }
    }

    int find(std::string_view name, bool handler) {
        for (std::size_t i = 0; i < m_rows.size(); ++i) {
            if (m_rows[i].name != name || static_cast<bool>(m_rows[i].handle) != handler) continue;
            m_found[i] = true;
            return static_cast<int>(i);
        }
        return -1;
    }

    Node& m_view;
    const std::vector<Binding>& m_rows;
    std::vector<bool> m_found;
    Ref<Timelines>* m_timelines;
    Ref<Node> m_hidden;
};

}  // namespace

bool bindView(Node& view, std::string_view file, const std::vector<Binding>& rows,
              Ref<Timelines>* timelines) {
    BoundOwner owner(view, rows, timelines);
    return SceneFile::fill(view, file, owner);
}

void reportMissingNode(std::string_view file, std::string_view kind, std::string_view member,
                       std::string_view handler, std::string_view tagPath) {
    // Callers pass "-" for a word that doesn't apply, so each keeps its place: a handler onBuy in
    // the file shop gives "missing shop item - onBuy -".
    std::string line = "missing";
    for (const std::string_view word : {file, kind, member, handler, tagPath}) line.append(" ").append(word);
    logOnce(LogLevel::Warning, line);
}
