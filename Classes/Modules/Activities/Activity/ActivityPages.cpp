#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/ViewBase/NotYet.h"

void MActivity::get_activity_client_data() { notYet("活动"); }
void MActivity::show_VWActivity_personal_kuang() { notYet("活动"); }
