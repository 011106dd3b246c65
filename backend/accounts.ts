/** Every employee signs in with this password. */
export const password = '123456'

/** The accounts to try the app with, by the name to type. */
export const accounts = [
  { name: 'A001', password, person: '陈晓雯', post: '杭州销售代表' },
  { name: 'A002', password, person: '王建国', post: '杭州大区经理' },
  { name: 'A003', password, person: '周敏', post: '浙江省区经理' },
  { name: 'A007', password, person: '李静', post: '人事专员' },
  { name: 'A017', password, person: '杨帆', post: '会计' },
  { name: 'A026', password, person: '姜海燕', post: '华东商务代表' },
  { name: 'A028', password, person: '陆佳明', post: '浙江二区的绍兴销售代表' },
]
