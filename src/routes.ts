/*
 * Holds the app's pages and tabs as two literal tables and derives from them both the address
 * types that the compiler checks and the sets that code can query at run time. `page` and `tab`
 * build the entries and keep each path as a literal type, which the `AppPaths` declaration turns
 * into unions. Entries store paths without a leading slash, while the types and sets add one.
 * Order counts: `routablePages` drops the first route by position, and the sets are computed once
 * on loading, after the tables they read.
 */
import type { Route } from './kit/runtime'

/**
 * Merges into the `AppPaths` interface of the address module, so that module can offer checked
 * addresses without importing this table. It exists for the compiler alone and leaves nothing at
 * run time. The relative name must keep resolving to that module, or the declaration no longer
 * reaches it; moving either file means changing it. The misuses listed in `routes.test-d.ts` show
 * what has to stay rejected.
 */
declare module './kit/address' {
  interface AppPaths {
    /**
     * A union with one member per route, such as "/pages/water/water", so the mistyped
     * "/pages/water/watr" doesn't compile. This works because `routes` has no type annotation:
     * declared as `Route[]`, its paths would take the type that `Route` gives them and the
     * individual literals would be lost. Adding or renaming an entry changes the union, and the
     * compiler then points at checked addresses that no longer exist.
     */
    page: `/${(typeof routes)[number]['path']}`
    /**
     * Narrower than `page`: "/pages/mall/mall" belongs to both unions, "/pages/water/water" to
     * `page` alone. That difference is what lets a function for switching tabs refuse an ordinary
     * page.
     */
    tab: `/${(typeof tabs)[number]['path']}`
  }
}

/**
 * The type parameter makes the compiler infer the exact text of `path`, and `as const` carries it
 * through the template; without either, the result would be a plain `string` and `AppPaths` would
 * accept any address of that shape or any text at all. For example, "water/water" gives the type
 * and value "pages/water/water". The flags are spread last and would override what stands before
 * them, so `Omit` keeps `path` and `title` out of them. A page without flags simply lacks those
 * properties, rather than having them set to false.
 */
const page = <Path extends string>(path: Path, title: string, flags: Omit<Route, 'path' | 'title'> = {}) => ({
  path: `pages/${path}` as const,
  title,
  ...flags,
})

/** Every page of the app; the first is the entry page. A page's file is its path under `src`. */
export const routes = [
  page('splash/splash', '', { ownBar: true, noScroll: true, background: '#D9EDFA' }),
  page('index/index', '沐禾健康', { ownBar: true }),
  page('onboarding/onboarding', '', { ownBar: true }),
  page('onboarding-transition/onboarding-transition', '', { ownBar: true }),
  page('bind-phone/bind-phone', '绑定手机号'),
  page('login/login', '登录', { ownBar: true }),

  page('search/search', '搜索'),
  page('services/services', '健康服务'),
  page('service-detail/service-detail', '服务详情'),
  page('order/order', '预约服务'),
  page('order-success/order-success', '提交成功'),
  page('order-detail/order-detail', '订单详情'),

  page('progress/progress', '服务进度'),
  page('health-archive/health-archive', '健康管理'),
  page('water/water', '饮水记录'),

  page('mall/mall', '健康商城'),
  page('mall/detail/detail', '商品详情'),
  page('mall/order-confirm/order-confirm', '确认订单'),
  page('mall/order-detail/order-detail', '订单详情'),
  page('mall/orders/orders', '我的订单', { pullDown: true }),

  page('points-shop/points-shop', '积分商城'),
  page('mine/mine', '我的'),

  page('gene/gene-intro/gene-intro', '基因检测'),
  page('gene/gene-letter/gene-letter', '致家长的一封信'),
  page('gene/gene-waiting/gene-waiting', '检测进行中'),
  page('gene/gene-system/gene-system', '系统详情'),
  page('gene/gene-priority/gene-priority', '健康优先事项'),
  page('gene/gene-action/gene-action', '行动详情'),

  page('gene-detail/gene-category/gene-category', '检测项目'),
  page('gene-detail/gene-report/gene-report', '基因检测报告', { pullDown: true }),

  page('health-checkin/health-checkin', '健康打卡'),
  page('health-checkin/weight/add', '记录体重'),
  page('health-checkin/weight/list', '体重记录'),
  page('health-checkin/weight/trend', '体重趋势变化'),
  page('health-checkin/weight/detail', '体重数据对比'),
  page('health-checkin/weight/compare-setting', '设置对比数据间隔'),
  page('health-checkin/weight/compare', '体重数据对比'),
  page('health-checkin/weight/report', '身体成分报告'),
  page('health-checkin/blood-pressure/add', '记录血压'),
  page('health-checkin/blood-pressure/record-list', '血压记录'),
  page('health-checkin/blood-pressure/detail', '血压详情'),
  page('health-checkin/blood-pressure/abnormal-detail', '低血压'),
  page('health-checkin/blood-pressure/plan-setting', '设置计划'),
  page('health-checkin/success/success', '上传成功'),
  page('health-checkin/blood-sugar/add', '记录血糖'),
  page('health-checkin/blood-sugar/record-list', '血糖记录'),
  page('health-checkin/blood-sugar/detail', '血糖管理'),
  page('health-checkin/blood-sugar/compare', '血糖数据对比'),
  page('health-checkin/blood-lipid/add', '记录血脂'),
  page('health-checkin/blood-lipid/detail', '血脂详情'),
  page('health-checkin/blood-lipid/compare', '数据对比'),
  page('health-checkin/sleep/add', '记录睡眠'),
  page('health-checkin/sport/add', '运动记录'),
  page('health-checkin/poop/add', '排便记录'),
  page('health-checkin/food/list', '饮食打卡'),

  page('scale-mgmt/weigh/weigh', '智能称重', { noScroll: true }),
  page('scale-mgmt/devices/devices', '我的设备'),

  page('health-record/health-record', '健康档案'),
  page('health-record/medical-history/medical-history', '既往病史'),
  page('health-record/basic-info/basic-info', '基础信息'),
  page('health-record/visit-record/visit-record', '随访记录'),
  page('health-record/visit-record/upload', '就诊记录'),
  page('health-record/check-record/check-record', '检查记录'),
  page('health-record/check-record/upload', '检查记录'),
  page('health-record/prescription/prescription', '处方记录'),
  page('health-record/prescription/upload', '处方记录'),
  page('health-record/medication-record/medication-record', '用药记录'),
  page('health-record/medication-record/upload', '用药记录'),
  page('health-record/hospitalization/hospitalization', '住院记录'),
  page('health-record/hospitalization/upload', '住院记录'),
  page('health-record/physical-exam/physical-exam', '体检记录'),
  page('health-record/physical-exam/upload', '体检记录'),

  page('card-manage/card-manage', '我的卡片'),
  page('health-alerts/health-alerts', '健康预警', { pullDown: true }),
  page('checkin-rank/checkin-rank', '打卡排行榜', { pullDown: true }),
  page('health-report/index', '健康报告'),
  page('family-management/family-management', '家庭健康管理'),
  page('family-member-detail/family-member-detail', '家人健康'),

  page('health-records/health-records', '健康记录'),
  page('health-reminder/health-reminder', '健康提醒', { pullDown: true }),

  page('more/hemiao/hemiao', '禾苗AI健康管家', { pullDown: true }),
  page('more/staff-workbench/staff-workbench', '员工工作台'),
  page('more/health-panorama/health-panorama', '健康全景'),
  page('more/notification/notification', '消息中心', { pullDown: true }),
  page('more/family-interaction/family-interaction', '家人互动', { pullDown: true }),
  page('more/share-report/share-report', '分享健康报告'),
  page('more/monthly-report/monthly-report', '月度健康报告'),
  page('more/webview/webview', '基因检测'),
  page('more/weekly-report/weekly-report', '健康周报'),

  page('settings/settings', '设置'),
  page('health-plan/health-plan', '我的方案', { pullDown: true }),
  page('health-ranking/health-ranking', '健康排行榜', { pullDown: true }),
  page('health-consult/health-consult', '健康管理师咨询'),
  page('health-report-detail/health-report-detail', '健康报告'),

  page('lipid/lipid-report/lipid-report', '血脂报告'),
  page('lipid/lipid-history/lipid-history', '血脂历史'),
  page('lipid/lipid-assessment/lipid-assessment', '血脂评估'),
  page('lipid/lipid-abnormal/index', '血脂异常数据'),
  page('lipid/lipid-result/lipid-result', '评估结果'),

  page('constitution/constitution-history/constitution-history', '体质历史'),
  page('constitution/constitution-quiz/constitution-quiz', '体质测评'),
  page('constitution/constitution-result/constitution-result', '体质结果'),
  page('constitution/constitution-info/constitution-info', '体质信息'),

  page('risk/risk-assessment/risk-assessment', '健康风险评估'),
  page('risk/risk-result/risk-result', '风险评估结果'),
  page('risk/risk-detail/risk-detail', '风险评估报告'),

  page('psychology/menopause-quiz/menopause-quiz', '更年期自测'),
  page('psychology/menopause-result/menopause-result', '心理评估结果'),
  page('psychology/psych-quiz/psych-quiz', '心理评估'),
  page('psychology/psych-result/psych-result', '心理评估结果'),
  page('psychology/sexuality-quiz/sexuality-quiz', '性商自测'),
  page('psychology/sexuality-result/sexuality-result', '性商评估结果'),

  page('hypertension/hypertension-main/hypertension-main', '高血压管理'),
  page('hypertension/hypertension-meds/hypertension-meds', '用药记录'),
  page('hypertension/hypertension-report/hypertension-report', '血压报告'),
  page('hypertension/hypertension-trend/hypertension-trend', '血压趋势'),

  page('diabetes/diabetes-main/diabetes-main', '糖尿病管理'),
  page('diabetes/diabetes-meds/diabetes-meds', '用药管理'),
  page('diabetes/diabetes-report/diabetes-report', '就医报告'),
  page('diabetes/diabetes-trend/diabetes-trend', '血糖趋势'),

  page('hyperlipidemia/hyperlipidemia-main/hyperlipidemia-main', '高血脂管理'),
  page('hyperlipidemia/hyperlipidemia-meds/hyperlipidemia-meds', '用药管理'),
  page('hyperlipidemia/hyperlipidemia-report/hyperlipidemia-report', '就医报告'),
  page('hyperlipidemia/hyperlipidemia-trend/hyperlipidemia-trend', '血脂趋势'),

  page('chronic/chronic-list/chronic-list', '慢病管理'),

  page('diet/diet-reminder/diet-reminder', '提醒设置'),
  page('diet/diet-shopping/diet-shopping', '采购清单'),
  page('diet/family-diet-plan/family-diet-plan', '家庭膳食方案'),

  page('ambassador/ambassador', '健康顾问工作台', { pullDown: true }),
  page('ambassador/inventory/inventory', '我的库存', { pullDown: true }),
  page('ambassador/earnings/earnings', '收益明细'),
  page('ambassador/withdraw/withdraw', '提现'),
  page('ambassador/withdraw-history/withdraw-history', '提现记录'),
  page('ambassador/invitees/invitees', '邀请列表', { pullDown: true }),
  page('ambassador/sales/sales', '销售记录', { pullDown: true }),
  page('ambassador/todos/todos', '待办事项', { pullDown: true }),
  page('ambassador/alerts/alerts', '健康预警', { pullDown: true }),
  page('ambassador/gene-kits/gene-kits', '基因盒管理', { pullDown: true }),
  page('ambassador/gene-kits/bind', '基因盒'),
  page('ambassador/customers/customers', '我的客户', { pullDown: true }),
  page('ambassador/customer-detail/customer-detail', '客户详情', { pullDown: true }),
  page('ambassador/restock/restock', '进货下单', { pullDown: true }),
  page('ambassador/opportunities/opportunities', '今日商机', { pullDown: true }),
  page('ambassador/invitee-detail/invitee-detail', '好友详情'),
  page('ambassador/poster/poster', '生成推广海报'),
  page('ambassador/business/business', '经销与收益'),

  page('health-test/health-test', '健康自测'),
  page('health-test/health-test-tags/health-test-tags', '症状'),
  page('health-test/health-test-habits/health-test-habits', '健康自检'),
  page('health-test/health-test-history/health-test-history', '健康自检'),
  page('health-test/health-test-quiz/health-test-quiz', '健康自检'),
  page('health-test/health-test-info/health-test-info', '基础信息确认'),
  page('health-test/health-test-result/health-test-result', '自检结果'),
  page('health-test/health-test-history-list/health-test-history-list', '自检记录'),
  page('health-test/health-test-detail/health-test-detail', '健康自检'),

  page('health-age/health-age', '健康年龄评估'),
  page('health-age/health-age-intro/health-age-intro', '健康年龄评估'),
  page('health-age/health-age-quiz/health-age-quiz', '健康年龄评估'),

  page('period-mgmt/period/period', '经期提醒'),
  page('period-mgmt/period-analysis/period-analysis', '', { ownBar: true }),
  page('period-mgmt/period-backfill/period-backfill', '', { ownBar: true }),
  page('period-mgmt/period-backfill-form/period-backfill-form', '', { ownBar: true }),
  page('period-mgmt/period-history/period-history', '', { ownBar: true }),

  page('tongue-diagnosis/tongue-diagnosis', '', { ownBar: true }),
  page('tongue-diagnosis/tongue-result-v2/tongue-result-v2', '', { ownBar: true }),
  page('tongue-diagnosis/tongue-quiz/tongue-quiz', '', { ownBar: true }),
  page('tongue-diagnosis/tongue-compare/tongue-compare', '报告对比'),
  page('tongue-diagnosis/tongue-records/tongue-records', '', { ownBar: true }),
]

/**
 * Keeps the path literal in the same way as `page`. `icon` is a fragment of a file name and stands
 * for two images: "home" gives "/static/tab/tab-home.png" and "/static/tab/tab-home-active.png".
 * It is independent of the path, as "community" for the health archive shows. Label and icon are
 * plain strings, so the compiler notices neither a misspelt icon nor a missing image.
 */
const tab = <Path extends string>(path: Path, label: string, icon: string) => ({
  path: `pages/${path}` as const,
  label,
  icon: `/static/tab/tab-${icon}.png`,
  activeIcon: `/static/tab/tab-${icon}-active.png`,
})

/**
 * Each path here also has an entry in `routes`, and the two must be kept equal by hand, since
 * `tab` takes any text. A path that stood only here would count as a tab address but not as a page
 * address. The label is separate from the title in `routes`: the index page has "首页" here and
 * "沐禾健康" there.
 */
export const tabs = [
  tab('index/index', '首页', 'home'),
  tab('services/services', '健康服务', 'service'),
  tab('health-archive/health-archive', '健康管理', 'community'),
  tab('mall/mall', '健康商城', 'mall'),
  tab('mine/mine', '我的', 'mine'),
]

/**
 * Typed as a set of `string` so that unchecked text can be looked up; with the literal union,
 * `has` would accept known paths only. A lookup needs the exact path with its leading slash and
 * without a query: "/pages/mall/mall" is found, "pages/mall/mall" and "/pages/mall/mall?id=1" are
 * not. It has to stay below `tabs` and above `routablePages`, which reads it while the module
 * loads to leave the tabs out.
 */
export const tabPages: ReadonlySet<string> = new Set(tabs.map(({ path }) => `/${path}`))

/** The pages that `openPage` opens besides the tabs: all but the splash page. */
export const routablePages: ReadonlySet<string> = new Set(
  routes
    .slice(1)
    .map(({ path }) => `/${path}`)
    .filter(path => !tabPages.has(path)),
)
