#include "Classes/Modules/Tasks/Task/VTask.h"

#include <algorithm>

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Tasks/Task/ActivityBar.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Tasks/Task/VWTaskReward.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/Overflow.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "libs/UI/UITouchableItem.h"

namespace {

enum TaskRowPart {
    TaskLight,
    TaskPicture,
    TaskName,
    TaskDesc,
    TaskBar,
    TaskProgress,
    TaskRewards,
    TaskClaim,
    TaskGo,
    TaskWaiting,
    TaskArea,
};

// A small picture and the count.
void showSmallReward(At line, const Element& reward) {
    constexpr float Width = 48;
    line.child(1).text("x" + std::to_string(reward.count));
    Node* holder = line.child(0).node();
    if (!holder) return;
    holder->removeAllChildren();
    const Ref<Sprite> icon = reward.icon();
    if (!icon) return;
    icon->setScale(Width / std::max(1.f, icon->size().width));
    holder->addChild(icon);
}

bool looksTheSame(const Task& a, const Task& b) {
    return a.id == b.id && a.status == b.status && a.num == b.num;
}

bool allowsTaskTab(int tab) {
    if (tab == 0 || Gates::GrowthTasks.isOpen()) return true;
    toast(Gates::GrowthTasks.prompt());
    return false;
}

}  // namespace

const ViewBindings<VTask> VTask::bindings = {
    {"m_pNodeTabs", &VTask::m_pNodeTabs},     {"m_pNodeActivity", &VTask::m_pNodeActivity},
    {"m_pNodeGrowth", &VTask::m_pNodeGrowth}, {"m_pNodeList", &VTask::m_pNodeList},
    {"m_pNodeEmpty", &VTask::m_pNodeEmpty},   {"m_pWMenu", &VTask::m_pWMenu},
    {"onMenuBack", &VTask::onMenuBack},
};

VTask::VTask() = default;

VTask::~VTask() = default;

void VTask::onLoaded() {
    m_tabs = Tabs::create(
        {.names = {"日常任务", "成长任务"}, .step = {0, -84}, .allows = allowsTaskTab, .chosen = [this](int) {
             showTab();
         }});
    m_pNodeTabs->addChild(m_tabs);
    m_activity = ActivityBar::create();
    m_pNodeActivity->addChild(m_activity);
    m_table = listRows(m_pNodeList, {.cell = {0, 128},
                                     .count = [this] { return std::ssize(m_tasks); },
                                     .file = "mission_cell.ccbi",
                                     .fill = [this](At row, int index) { fill(row, m_tasks[index]); }});
    listTasks();
    m_pWMenu->setOnCity([] {
        if (Lessons::Tasks.isInPhase(Lessons::Ending)) MTalkingData::trackEvent("city");
        Lessons::Tasks.setPhase({});
    });
    followModel([this] {
        m_activity->refresh();
        listTasks();
    });
}

void VTask::onEnter() {
    VScene::onEnter();
    everySecond(*this, [this, patience = Patience()]() mutable {
        MTask::keepUpToDate(patience);
        listTasks();
    });
    if (isFirstEntry()) Lesson::teach("tasks", m_tabs->buttonAt(Growth), m_guide);
}

void VTask::showTab() {
    at(m_pNodeActivity).visible(m_tabs->current() == Daily);
    at(m_pNodeGrowth).visible(m_tabs->current() == Growth);
    listTasks();
    m_table->revalidate(false);
    m_guide.stop();
    if (m_tabs->current() == Growth) teachClaim();
}

void VTask::listTasks() {
    showDot(m_tabs->buttonAt(Daily), MTask::numofDailyReward() > 0);
    showDot(m_tabs->buttonAt(Growth), MTask::numofGrowReward() > 0);
    const std::vector<Task> before = std::exchange(
        m_tasks, m_tabs->current() == Daily ? MTask::getDailyTaskOfTask() : MTask::getGrowTaskOfTask());
    at(m_pNodeEmpty).visible(m_tasks.empty());
    if (std::ranges::equal(before, m_tasks, looksTheSame) || !m_table->isOnStage()) return;
    before.size() == m_tasks.size() ? m_table->refresh() : m_table->revalidate(true);
}

void VTask::fill(At row, const Task& task) {
    constexpr Size AreaSize{780, 116};
    constexpr int RewardLines = 2;
    const bool isDue = task.status == Task::Claimable;
    row.child(TaskLight).visible(isDue);
    row.child(TaskPicture).picture(task.picture());
    row.child(TaskName).text(task.name());
    fitText(row.child(TaskDesc), task.desc(), 22);
    row.child(TaskBar).percent(task.done(), task.target());
    row.child(TaskProgress).text(formatText("%1%/%2%", {task.done(), task.target()}));

    const std::vector<Element> rewards = VWTaskReward::oneOfEachKind(task.reward());
    const int lines = std::min<int>(RewardLines, rewards.size());
    row.child(TaskRewards).firstChildren(lines);
    for (int line = 0; line < lines; ++line) showSmallReward(row.child(TaskRewards, line), rewards[line]);
    showButton(row, task);

    Node* area = row.child(TaskArea).node();
    if (!area) return;
    area->removeAllChildren();
    area->addChild(UITouchableItem::createArea(AreaSize, {.tapped = [this, task](UITouchableItem&) {
                                                   MSound::playSound("dialogue.mp3");
                                                   if (const auto popup = VWTaskReward::createFromCCB())
                                                       popup->addTo(this, task.row);
                                               }}));
}

void VTask::showButton(At row, const Task& task) {
    const bool isDue = task.status == Task::Claimable;
    const bool leadsOn = task.route() != Task::JustWait && task.route() != Task::JustPlay;
    row.child(TaskClaim).visible(isDue).pressed([this, task] { claim(task); });
    row.child(TaskGo).visible(!isDue && leadsOn).pressed([task] { MTask::task_goto(task.row); });
    row.child(TaskWaiting)
        .visible(!isDue && !leadsOn)
        .text(MLanguage::getString(task.route() == Task::JustWait ? "时间未到" : "未完成"));
}

void VTask::claim(const Task& task) {
    m_guide.stop();
    const auto send = [task](VTask& page) {
        MTask::completeTask(task.id, {&page, [task](VTask& asker) {
                                          const bool isDaily = asker.m_tabs->current() == Daily;
                                          const double delay = isDaily ? ActivityBar::ShowTime : 0;
                                          if (const auto gain = VWGain::createFromCCB(VWGain::Award))
                                              gain->addTo(&asker, task.reward(), {.delay = delay});
                                      }});
    };
    task.route() == Task::JustWait ? claimUnlessWasted(Element::elementsOfData(task.reward()), {this, send})
                                   : send(*this);
}

void VTask::teachClaim() {
    if (!m_tasks.empty() && m_tasks[0].status == Task::Claimable)
        Lesson::teach("growth tasks", m_table->contentAt(0).child(TaskClaim).node(), m_guide);
}

void VTask::onChildExit(View* child, const JsonValue&) {
    if (dynamic_cast<VWGain*>(child) && Lessons::Tasks.isInPhase(Lessons::Ending) && isOnStage())
        Lessons::Tasks.show("tasks, claimed", m_pWMenu->cityButton(), m_guide);
}

void VTask::onMenuBack() {
    Lessons::Tasks.setPhase({});
    goHome();
}
